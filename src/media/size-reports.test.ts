/*
 * Tests how measured sizes are batched, using fake timers and a mock `send` whose calls show what
 * each batch held. The module under test keeps its waiting batches, past reports and missing
 * functions at module level, so each test imports a new copy.
 */
import { beforeEach, expect, test, vi } from 'vitest';

import type { PictureReport } from './size-reports';

let reports: typeof import('./size-reports');
let measured: (typeof import('@/foundation/backend/thread-api'))['threadApi']['measured'];

beforeEach(async () => {
  vi.useFakeTimers();
  // This has to come before both imports. They then share one module registry, so `measured` holds
  // the same references that the new copy passes to `send`, which the last test compares.
  vi.resetModules();
  reports = await import('./size-reports');
  ({ measured } = (await import('@/foundation/backend/thread-api')).threadApi);
  return () => vi.useRealTimers();
});

const picture = (index: number): PictureReport => ({ messageId: 'm', url: `https://a/${index}`, width: 2, height: 1 });
const card = (width: number) => ({ messageId: 'm', kind: 'visual' as const, key: 'k', width, height: 1 });
const sent = (send: ReturnType<typeof vi.fn>) => send.mock.calls.map(([, { sizes }]) => sizes.length);

test('a thread sends what gathered in 1.5 seconds, 32 sizes at a time and each once', async () => {
  const send = vi.fn().mockResolvedValue(null);
  for (let index = 0; index < 40; index += 1) reports.reportPicture(send, 't', picture(index));
  await vi.advanceTimersByTimeAsync(1000);
  // A repeat is dropped and does not restart the timer, so the batch still leaves at 1500 ms with
  // 40 sizes, cut into 32 and 8.
  reports.reportPicture(send, 't', picture(0));
  expect(send).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(500);
  expect(sent(send)).toEqual([32, 8]);

  reports.reportPicture(send, 't', picture(1));
  reports.reportPicture(send, 't', { ...picture(1), messageId: 'other' });
  // The first of these three is already known. Another message or another edition makes a new
  // identity, so two pictures go out, and two cards because their widths differ.
  reports.reportPicture(send, 't', picture(1), 'written anew');
  reports.reportCard(send, 't', card(5));
  reports.reportCard(send, 't', card(6));
  await reports.flush('t');
  expect(sent(send)).toEqual([32, 8, 2, 2]);
});

test('what has gathered goes out at once when the app leaves the front', async () => {
  const send = vi.fn().mockResolvedValue(null);
  reports.reportCard(send, 't', card(5));
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  document.dispatchEvent(new Event('visibilitychange'));
  visibility.mockRestore();
  // No await is needed: `flush` runs synchronously up to its first `send`.
  expect(sent(send)).toEqual([1]);
});

test('a backend without the function is asked once, for each kind', async () => {
  const send = vi.fn(async (mutation: unknown) => {
    if (mutation === measured.pictures) throw new Error('Could not find public function for x');
  });
  // The first 32 fail and mark pictures as missing, so the other 8 are not sent and picture 50 is
  // refused below. Cards have a flag of their own and still go out.
  for (let index = 0; index < 40; index += 1) reports.reportPicture(send, 't', picture(index));
  await reports.flush('t');
  reports.reportPicture(send, 't', picture(50));
  reports.reportCard(send, 't', card(5));
  await reports.flush('t');
  expect(send.mock.calls.map(([mutation]) => mutation)).toEqual([measured.pictures, measured.cards]);
});
