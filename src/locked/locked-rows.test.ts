import { expect, it, vi } from 'vitest';

import * as aesGcm from '@/foundation/crypto/aes-gcm';
import type { ServerRow } from '@/message/server-row';
import { randomBytes } from '@/platform/random-bytes';

import { createRowOpener, hasSealedRows, openRows } from './locked-rows';
import { isLockedStream, renewReply } from './locked-streams';
import { seal } from './sealed-text';
import { forgetAllKeys, holdKey, isThreadOpen } from './thread-keys';

vi.mock('@/foundation/crypto/aes-gcm', { spy: true });

const key = new Uint8Array(32).fill(7);
const row = (id: string, role: ServerRow['role'], content: string): ServerRow => ({
  id,
  role,
  content: seal(key, content, randomBytes),
  createdAt: 1,
  sealed: true,
  streamId: 's',
});

it('opens the rows of a thread, whose replies then grow on this phone', () => {
  renewReply('a');
  const rows = openRows([row('u', 'user', 'one'), row('a', 'assistant', 'two')], key);
  expect(rows.map(({ content, streamId }) => [content, streamId])).toEqual([
    ['one', 's'],
    ['two', 'locked:1'],
  ]);
  expect(hasSealedRows(rows)).toBe(false);
  expect([isLockedStream('locked:1'), isLockedStream('s'), isLockedStream(null)]).toEqual([true, false, false]);
});

it('opens a long thread bit by bit, and later only what has changed', () => {
  holdKey('t', key);
  const rows = Array.from({ length: 300 }, (_, at) => row(`m${at}`, 'user', `${at} ${'word '.repeat(400)}`));
  const opener = createRowOpener();
  const opened = vi.mocked(aesGcm.gcmOpen).mock.calls;
  // Each text takes a millisecond.
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => opened.length);
  let answer = { isWhole: false } as ReturnType<typeof opener.open>;
  const stretches: number[] = [];
  while (!answer.isWhole && stretches.length < 300) {
    const before = opened.length;
    answer = opener.open('t', rows);
    stretches.push(opened.length - before);
  }
  clock.mockRestore();
  expect([stretches.length, Math.max(...stretches)]).toEqual([38, 8]);
  expect(answer.rows?.[299]?.content).toMatch(/^299 word/);

  vi.mocked(aesGcm.gcmOpen).mockClear();
  const next = opener.open('t', rows.map((each, at) => (at === 3 ? row('m3', 'user', 'new') : { ...each })));
  expect([next.isWhole, next.rows?.[3]?.content, next.rows?.[4]?.content.slice(0, 6)]).toEqual([true, 'new', '4 word']);
  expect(aesGcm.gcmOpen).toHaveBeenCalledTimes(1);
  forgetAllKeys();
});

it('does not keep a thread open because the same rows come again', () => {
  vi.useFakeTimers();
  holdKey('t', key);
  const opener = createRowOpener();
  const rows = [row('a', 'user', 'one')];
  for (let half = 0; half < 2; half += 1) {
    expect(opener.open('t', rows.map((each) => ({ ...each }))).rows?.[0]?.content).toBe('one');
    vi.advanceTimersByTime(16 * 60_000);
  }
  expect(isThreadOpen('t')).toBe(false);
  vi.useRealTimers();
});
