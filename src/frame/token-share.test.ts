/*
 * Checks how token requests are shared, repeated and ended, with getters that the tests control.
 * Most tests use `kit`, whose requests stay open until they are answered or failed by index, so a
 * hanging network is simply a request left alone. The share reads its time from `now`, while its
 * retries run on timers: a test can move either without the other.
 */
import { SignJWT } from 'jose';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';

import { createTokenShare, type GetToken, tokenExpiry, type TokenShare } from './token-share';

const NOW = 1_700_000_000_000;
/**
 * Only the middle part carries anything: the expiry is read from the claims, without a check of
 * the signature.
 */
const tokenWith = (claims: unknown) => `e30.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.sig`;
/**
 * `exp` counts seconds: tokenFor(5000) carries 1,700,000,005.
 */
const tokenFor = (msFromNow: number) => tokenWith({ exp: (NOW + msFromNow) / 1000 });

/** A getter whose requests the test answers. */
function kit() {
  const requests: { answer(token: string | null): void; fail(error: Error): void }[] = [];
  const get = vi.fn<GetToken>(
    () => new Promise((resolve, reject) => requests.push({ answer: resolve, fail: reject })),
  );
  return { get, requests };
}

describe('tokenExpiry', () => {
  it('reads real tokens of every length, with claims in any script', async () => {
    // The first four names take 0, 2, 3 and 4 bytes in UTF-8, so the payload lengths cover each
    // remainder of three, and with it each ending that unpadded base64url can have.
    for (const name of ['', 'é', 'éa', 'éab', '名前?>~']) {
      const token = await new SignJWT({ name }).setProtectedHeader({ alg: 'HS256' }).setExpirationTime(1234).sign(new Uint8Array(32));
      expect(tokenExpiry(token)).toBe(1_234_000);
    }
  });

  it.each(['', 'a', 'a..c', 'a.%%%.c', 'a.e30.c', tokenWith({ exp: '12' }), tokenWith(null)])(
    'finds none in %j',
    (token) => expect(tokenExpiry(token)).toBeUndefined(),
  );
});

let share: TokenShare;
let now = NOW;
beforeEach(() => {
  now = NOW;
  share = createTokenShare(() => now);
});
afterEach(() => vi.useRealTimers());

it('asks once for a fresh token however many want it', async () => {
  const { get, requests } = kit();
  const getToken = share.share(get, 's1');
  const both = [getToken({ skipCache: true, template: 'convex' }), getToken({ skipCache: true, template: 'convex' })];
  // Joins as well: refresh repeats the session and template of the last request, and the running
  // one is younger than 1000 ms because `now` stands still.
  const refreshed = share.refresh();
  expect(get.mock.calls).toEqual([[{ skipCache: true, template: 'convex' }]]);
  requests[0]!.answer('t');
  expect(await Promise.all(both)).toEqual(['t', 't']);
  await refreshed;

  // The answered request has left the in-flight map, so a new one goes out. Another template or
  // session has a key of its own, and requests that accept a cached token are not merged.
  void getToken({ skipCache: true });
  void getToken({ skipCache: true, template: 'convex' });
  void share.share(get, 's2')({ skipCache: true });
  void getToken({ template: 'convex' });
  void getToken({ template: 'convex' });
  expect(get.mock.calls.slice(1)).toEqual([
    [{ skipCache: true }],
    [{ skipCache: true, template: 'convex' }],
    [{ skipCache: true }],
    [{ template: 'convex' }],
    [{ template: 'convex' }],
  ]);
});

it('fails for all who wait, and asks anew afterwards', async () => {
  const { get, requests } = kit();
  const getToken = share.share(get, 's1');
  const both = [getToken({ skipCache: true }), getToken({ skipCache: true })];
  const refreshed = share.refresh();
  // The status makes this a refusal, which rejects at once; other errors are retried after 3
  // seconds.
  requests[0]!.fail(Object.assign(new Error('revoked'), { status: 401 }));
  for (const one of both) await expect(one).rejects.toThrow('revoked');
  await expect(refreshed).resolves.toBeUndefined();
  void getToken({ skipCache: true });
  expect(get).toHaveBeenCalledTimes(2);
});

it('gives the first fresh token to all whose requests hang since an outage', async () => {
  vi.useFakeTimers();
  const { get, requests } = kit();
  const getToken = share.share(get, 's1');
  const hanging = [getToken({ skipCache: true }), getToken()];
  const failed = getToken();
  requests[2]!.fail(new TypeError('Network request failed'));
  // Moves the share's clock but no timer: the running request now counts as hanging, so refresh
  // sends a fourth one, while the failed request still waits for its retry.
  now += 60_000;
  const refreshed = share.refresh();
  expect(requests).toHaveLength(4);
  requests[3]!.answer('fresh');
  expect(await Promise.all([...hanging, failed])).toEqual(['fresh', 'fresh', 'fresh']);
  await refreshed;
  // Retry and dead-connection timers must have been cleared when the fresh token ended the
  // waiting, or more requests would show up here.
  await vi.runAllTimersAsync();
  expect(requests).toHaveLength(4);
});

it('asks anew beside a request that a dead connection holds', async () => {
  vi.useFakeTimers();
  const { get, requests } = kit();
  const token = share.share(get, 's1')({ template: 'convex' });
  // Passes the 15-second limit once, but not the second one at 30 seconds, so exactly one more
  // request goes out.
  await vi.advanceTimersByTimeAsync(20_000);
  expect(get.mock.calls).toEqual([[{ template: 'convex' }], [{ template: 'convex', skipCache: true }]]);
  requests[1]!.answer('fresh');
  expect(await token).toBe('fresh');
  await vi.runAllTimersAsync();
  expect(requests).toHaveLength(2);
});

it('knows when the last token runs out', async () => {
  expect(share.isStale()).toBe(false);
  const after = async (token: string | null) => {
    await share.share(async () => token, 's1')();
    return share.isStale();
  };
  // The margin is exclusive: with 5000 ms left the token is still good, with 4999 it is stale.
  // Without a readable expiry nothing counts as stale.
  expect(await after(tokenFor(5000))).toBe(false);
  expect(await after(tokenFor(4999))).toBe(true);
  expect(await after('not a token')).toBe(false);
  expect(await after(tokenFor(-1))).toBe(true);
  expect(await after(null)).toBe(false);
});

it('forgets the session with the first request without one', async () => {
  const get = vi.fn<GetToken>(async () => tokenFor(0));
  await share.share(get, 's1')();
  // A request without a session clears the remembered one, so the refresh after it has nothing to
  // repeat and returns without asking.
  await share.share(async () => null, null)({ skipCache: true });
  await share.refresh();
  expect(get).toHaveBeenCalledTimes(1);
});

it('asks a service that repeats a token again, and has another one before that runs out', async () => {
  vi.useFakeTimers({ now: NOW });
  // Here the pauses depend on the token's remaining life, so clock and timers must move together.
  // Date.now is read after the timers are faked, which makes it the fake one.
  share = createTokenShare(Date.now);
  const repeated = tokenFor(60_000);
  let next = repeated;
  const get = vi.fn<GetToken>(async () => next);
  const getToken = share.share(get, 's1');
  expect(await getToken()).toBe(repeated);
  const fresh = vi.fn();
  void getToken({ skipCache: true }).then(fresh);
  // The repeated token is asked for again after 3, 6 and 12 seconds, at 3, 9 and 21. Then half of
  // the remaining 39 seconds is shorter than the doubled pause of 24, so the next request is due
  // at 40.5. With the very first call that makes five so far.
  await vi.advanceTimersByTimeAsync(40_000);
  expect(fresh).not.toHaveBeenCalled();
  expect(get.mock.calls.length).toBeLessThan(8);
  next = tokenFor(110_000);
  // The request at 40.5 seconds gets the new token, well before the old one ends at 60.
  await vi.advanceTimersByTimeAsync(15_000);
  expect(fresh).toHaveBeenCalledExactlyOnceWith(next);
});
