/*
 * Checks when the billing refresh asks the backend: after failures, on the app's return, for
 * several callers at once, after a change, and when the person changes. Fake timers drive the
 * clock, and `backend` notes the second of each request, so that a schedule reads as a list of
 * numbers. Each test creates its own refresh, which keeps their state apart.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { createBillingRefresh } from './billing-refresh';

const START = 1_800_000_000_000;

beforeEach(() => void vi.useFakeTimers({ now: START }));
afterEach(() => void vi.useRealTimers());

/** A backend that notes, in seconds, when it was asked. */
function backend(answer: () => Promise<unknown>) {
  const asked: number[] = [];
  const action = () => {
    asked.push((Date.now() - START) / 1000);
    return answer();
  };
  // The refresh calls nothing but `action` on a client, so the cast stands in for the rest.
  return {
    asked,
    client: { action } as unknown as Parameters<ReturnType<typeof createBillingRefresh>['watchBilling']>[0],
  };
}

/**
 * Hides the page and shows it again, since it is the return to 'active' that makes a watched
 * refresh ask.
 */
const comeBack = () => {
  for (const state of ['hidden', 'visible']) {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state as DocumentVisibilityState);
    document.dispatchEvent(new Event('visibilitychange'));
  }
};

it('tries again after a failure, ever later, and at last only when the app comes back', async () => {
  const { asked, client } = backend(() => Promise.reject(new Error('Out of order')));
  const { watchBilling, refreshFailed } = createBillingRefresh();
  // Two watchers of one client start a single round of requests, and following the app ends only
  // when both have stopped.
  const ends = [watchBilling(client), watchBilling(client)];
  await vi.advanceTimersByTimeAsync(600_000);
  // The waits of 2, 6, 20 and 60 seconds add up to these times. The fifth failure finds no further
  // delay, so no timer is set.
  expect(asked).toEqual([0, 2, 8, 28, 88]);
  expect(refreshFailed.get()).toBe(true);
  comeBack();
  await vi.advanceTimersByTimeAsync(0);
  // The rest after the last failure, 60 seconds from 88, is long over at 600, so the return asks
  // at once.
  expect(asked).toHaveLength(6);
  for (const end of ends) end();
  comeBack();
  await vi.advanceTimersByTimeAsync(600_000);
  expect(asked).toHaveLength(6);
  expect(vi.getTimerCount()).toBe(0);
});

it('asks once for all who ask at the same time', async () => {
  const { asked, client } = backend(() => new Promise((resolve) => setTimeout(resolve, 1000, null)));
  const { watchBilling, refreshBilling, refreshFailed } = createBillingRefresh();
  const end = watchBilling(client);
  // Both join the request that `watchBilling` has just begun, so all three share its answer.
  const answers = Promise.all([refreshBilling(client), refreshBilling(client)]);
  await vi.advanceTimersByTimeAsync(1000);
  expect(await answers).toEqual([null, null]);
  expect(asked).toEqual([0]);
  expect(refreshFailed.get()).toBe(false);
  end();
});

it('asks once more after a change, as the answer under way may be older', async () => {
  const { asked, client } = backend(() => new Promise((resolve) => setTimeout(resolve, 1000, null)));
  const { refreshBilling, refreshBillingAnew } = createBillingRefresh();
  const answers = Promise.all([refreshBilling(client), refreshBillingAnew(client), refreshBillingAnew(client)]);
  await vi.advanceTimersByTimeAsync(2000);
  await answers;
  // The first request runs from 0 to 1. Both calls of `refreshBillingAnew` share the one round
  // that starts when it ends.
  expect(asked).toEqual([0, 1]);
});

it('doesn’t keep the next person waiting for what the one before had asked', async () => {
  // Never settles, so whoever joined this request would wait forever.
  const gone = backend(() => new Promise(() => {}));
  const { watchBilling, refreshBilling, refreshBillingAnew, refreshFailed, forget } = createBillingRefresh();
  // Stops watching at once, but the request stays under way; `forget` then drops the course that
  // holds it.
  watchBilling(gone.client)();
  forget();
  const next = backend(() => Promise.resolve(null));
  const end = watchBilling(next.client);
  // Something that was begun for the one before still goes on.
  void refreshBillingAnew(gone.client);
  // Joins the request begun by watching, so the new client is asked once, and the old one's
  // pending request holds nothing up.
  expect(await refreshBilling(next.client)).toBeNull();
  expect([next.asked, refreshFailed.get()]).toEqual([[0], false]);
  end();
});
