/*
 * Drives the update flow through a mocked service and a fake clock, and reads the outcome from the
 * shared update state. The flow keeps its last check and the declined update in module variables,
 * so each test resets the module registry and imports the flow afresh. The state module is
 * imported after the same reset, which gives test and flow one common state.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import type { OtaUpdates, UpdateContext } from '@/platform/ota-updates';

/** An update service that the test drives. */
const service = vi.hoisted(() => ({
  // Does nothing until watchUpdates follows the service; from then on it is the flow's own
  // listener, called by the tests to report progress or a found update.
  tell: (_: UpdateContext) => {},
  check: vi.fn<OtaUpdates['check']>(),
  download: vi.fn<OtaUpdates['download']>(),
  reload: vi.fn<OtaUpdates['reload']>(),
}));
// Vitest lifts this call above the imports, which is why `service` has to come from vi.hoisted.
vi.mock('@/platform/ota-updates', () => ({
  otaUpdates: {
    ...service,
    follow(listener) {
      service.tell = listener;
      return () => {};
    },
  } satisfies OtaUpdates,
}));
// The app never reports coming to the front, so checks come only from watchUpdates itself or from
// a direct call.
vi.mock('@/platform/app-state', () => ({ appState: { subscribe: () => () => {} } }));

const LOOK = { backgroundColor: '#fff', spinnerColor: '#000' };
const minutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60_000);
const phase = () => state.updateState.get().phase;

let state: typeof import('@/app-state/app-update');
let updates: typeof import('./app-updates');
beforeEach(async () => {
  vi.useFakeTimers();
  // Also removes the mocks' results, so the defaults must be set after it.
  vi.resetAllMocks();
  service.check.mockResolvedValue({ id: 'one' });
  service.download.mockResolvedValue(true);
  service.reload.mockResolvedValue();
  vi.resetModules();
  state = await import('@/app-state/app-update');
  updates = await import('./app-updates');
});
afterEach(() => vi.useRealTimers());

it('checks at most every 15 minutes, and offers a declined update no more', async () => {
  await updates.checkForUpdate();
  expect(phase()).toBe('available');
  updates.declineUpdate();
  await minutes(14);
  await updates.checkForUpdate();
  expect(service.check).toHaveBeenCalledTimes(1);

  // Now exactly 15 minutes have passed, which is no longer below the limit: the check runs, but
  // finds the declined "one" again.
  await minutes(1);
  await updates.checkForUpdate();
  expect(phase()).toBe('none');

  await minutes(15);
  service.check.mockResolvedValue({ id: 'two' });
  await updates.checkForUpdate();
  expect(phase()).toBe('available');
});

it('downloads, never going back in its progress, and restarts', async () => {
  updates.watchUpdates();
  // Lets the check that watchUpdates has begun settle, so that "one" is on offer before the
  // install starts.
  await vi.advanceTimersByTimeAsync(0);
  let arrive = (_: boolean) => {};
  service.download.mockReturnValue(new Promise((resolve) => (arrive = resolve)));
  void updates.installUpdate(LOOK);
  // 0.2 is below the 0.3 already shown and is ignored; 0.6 moves the bar on.
  const seen = [0.3, 0.2, 0.6].map((progress) => {
    service.tell({ available: { id: 'two' }, progress });
    return state.updateState.get().progress;
  });
  expect(seen).toEqual([0.3, 0.3, 0.6]);

  arrive(true);
  // One millisecond short of the 600 for which the restart message stays readable.
  await vi.advanceTimersByTimeAsync(599);
  expect([phase(), service.reload.mock.calls.length]).toEqual(['restarting', 0]);
  await vi.advanceTimersByTimeAsync(1);
  expect(service.reload).toHaveBeenCalledWith(LOOK);
});

it('restarts at once into an update that is on the phone already', async () => {
  updates.watchUpdates();
  // Arrives before the check begun by watchUpdates has settled. Its later answer changes nothing,
  // since offers are ignored during a restart.
  service.tell({ downloaded: { id: 'two' }, progress: 1 });
  await updates.installUpdate(LOOK);
  expect(phase()).toBe('restarting');
  expect(service.download).not.toHaveBeenCalled();
});

it.each([
  ['the download', () => service.download.mockRejectedValue(new Error('offline')), 'failed'],
  ['the restart', () => service.reload.mockRejectedValue(new Error('no script')), 'failed'],
  ['nothing', () => service.download.mockResolvedValue(false), 'none'],
])('tells when %s fails or there is nothing new', async (_, arrange, expected) => {
  await updates.checkForUpdate();
  arrange();
  await updates.installUpdate(LOOK);
  // Needed for the restart case, whose reload is called only after 600 ms; the other two are
  // decided by then.
  await vi.advanceTimersByTimeAsync(600);
  expect(phase()).toBe(expected);
  // A failure is not offered anew by itself, and declining it declines the update.
  updates.watchUpdates();
  // The same update is told again. After a failure the phase stays "failed"; after "nothing" the
  // phase was "none", so it is offered once more.
  service.tell({ available: { id: 'one' }, progress: 0 });
  expect(phase()).toBe(expected === 'none' ? 'available' : 'failed');
  updates.declineUpdate();
  service.tell({ available: { id: 'one' }, progress: 0 });
  expect(phase()).toBe('none');
});

it('rehearses a failure beyond 62 %, then a success, and asks no service', async () => {
  const { startRehearsal } = await import('./rehearsal');
  startRehearsal('fail');
  void updates.installUpdate(LOOK);
  let highest = 0;
  // Steps come every 70 ms, so looking every 10 ms misses no value of the progress.
  while (phase() === 'downloading') {
    highest = state.updateState.get().progress;
    await vi.advanceTimersByTimeAsync(10);
  }
  expect(phase()).toBe('failed');
  // A step adds at most 0.075, and the one that would pass 0.62 fails instead of being shown. The
  // last value seen therefore lies less than one step below 0.62.
  expect(highest).toBeGreaterThan(0.62 - 0.075);
  expect(highest).toBeLessThanOrEqual(0.62);
  void updates.installUpdate(LOOK);
  // The failure has switched the rehearsal to success. Even with the smallest steps of 0.025 it
  // takes about 40 of them, some 3 seconds, and then 1.4 for the pretended restart.
  await vi.advanceTimersByTimeAsync(5000);
  expect(state.updateState.get()).toEqual(state.NO_UPDATE);
  expect(service.download).not.toHaveBeenCalled();
});
