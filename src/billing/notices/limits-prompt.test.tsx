/*
 * Runs the prompt against a made-up router, backend and clock, and checks what it opens and when.
 * The mocks read the shared app object at each call, so a test changes a field and then renders,
 * or renders again, to let the component see it. Time moves only through pass, and the figures
 * chosen lie just before and just after the prompt's delays.
 */
import { act, cleanup, render } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { enterRecordingMode, leaveRecordingMode } from '@/app-state/audio-modes';
import { updateState, NO_UPDATE } from '@/app-state/app-update';
import { forgetUser } from '@/foundation/forget-user';

import { afterSheet, USAGE_HREF } from './after-sheet';
import { LimitsPrompt } from './limits-prompt';

/**
 * Hoisted because the mock factories are moved above the imports and need this object to exist by
 * then.
 */
const app = vi.hoisted(() => ({ path: '/', opened: [] as unknown[], busy: false, answers: {} as Record<string, unknown> }));
// Two routers write to the same list: the hook's records what it was given, the module's own only
// the pathname.
vi.mock('expo-router', () => ({
  usePathname: () => app.path,
  useRouter: () => router,
  router: { push: ({ pathname }: { pathname: string }) => app.opened.push(pathname) },
}));
/**
 * Can stand below the mock, since useRouter reads it only when a component renders.
 */
const router = { push: (href: unknown) => app.opened.push(href) };
vi.mock('@/platform/person-busy', () => ({ isPersonBusy: () => app.busy }));
vi.mock('@/foundation/backend/live-query', async () => {
  const { getFunctionName } = await import('convex/server');
  // Answers are looked up by the function's name, such as "billing:get"; a name without an entry
  // gives undefined.
  return { useLiveQuery: (query: never) => app.answers[getFunctionName(query)] };
});
vi.mock('convex/react', () => ({ useConvex: () => null }));

/**
 * With neither a start nor an end it counts as live whatever the clock says, and it reaches paid
 * plans only.
 */
const BOOST = { id: 'b', startsAt: null, endsAt: null, appliesToTolvi: false, boost: 2 };

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(app, { path: '/', opened: [], busy: false });
  app.answers = { 'billing:get': { status: 'ready', syncedAt: 1, isPaid: true }, 'usageLimits:boost': BOOST };
});
afterEach(() => {
  cleanup();
  forgetUser();
  updateState.set(NO_UPDATE);
  vi.useRealTimers();
});

/**
 * Wrapped in act so that state changes set off by the timers are rendered before the next check.
 */
const pass = (ms: number) => act(async () => void (await vi.advanceTimersByTimeAsync(ms)));

it('tells of a reset first, and of a boost when the person is back', async () => {
  app.answers['admin:getPendingResetNotice'] = { message: 'Sorry', createdAt: 1 };
  const { rerender } = render(<LimitsPrompt />);
  // 1700 is short of the prompt's 1800 and the next 200 go past it.
  await pass(1700);
  expect(app.opened).toEqual([]);
  await pass(200);
  expect(app.opened).toEqual(['/reset-notice']);
  app.answers['admin:getPendingResetNotice'] = null;
  app.path = '/reset-notice';
  rerender(<LimitsPrompt />);
  // Time spent on another screen doesn't count: the boost needs a new wait after the return home.
  await pass(10_000);
  app.path = '/';
  rerender(<LimitsPrompt />);
  await pass(1900);
  expect(app.opened).toEqual(['/reset-notice', '/boost']);
});

it.each<[string, () => unknown, () => unknown]>([
  ['is busy', () => (app.busy = true), () => (app.busy = false)],
  ['dictates', enterRecordingMode, leaveRecordingMode],
])('waits as long as the person %s', async (_, begin, end) => {
  void begin();
  render(<LimitsPrompt />);
  await pass(1800);
  void end();
  // Becoming free at 1800 opens nothing at once; the boost follows between 3900 and 4100 later.
  await pass(3900);
  expect(app.opened).toEqual([]);
  await pass(200);
  expect(app.opened).toEqual(['/boost']);
});

// Each case breaks one condition: the plan, the path or the update phase.
it.each<[string, () => void]>([
  ['a boost that doesn’t reach the person', () => (app.answers['billing:get'] = { status: 'ready', syncedAt: 1, isPaid: false })],
  ['another screen', () => (app.path = '/settings')],
  ['an update on offer', () => updateState.set({ ...NO_UPDATE, phase: 'available' })],
])('opens nothing with %s', async (_, prepare) => {
  prepare();
  render(<LimitsPrompt />);
  await pass(20_000);
  expect(app.opened).toEqual([]);
});

it('opens what a sheet asked for, before anything else', async () => {
  afterSheet.set(USAGE_HREF);
  render(<LimitsPrompt />);
  // 500 is past the 450 a sheet needs but well before 1800, so only the stored screen can have
  // opened. The empty store shows that it won't open twice.
  await pass(500);
  expect(app.opened).toEqual([USAGE_HREF]);
  expect(afterSheet.get()).toBeNull();
});
