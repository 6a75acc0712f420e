/*
 * Takes the queue of highlighting jobs through requests, answers and cancellations. Queue and
 * results belong to the module and outlive a test, so each test finishes its jobs and uses texts
 * of its own.
 */
import { expect, test, vi } from 'vitest';

import { activeJob, cachedHighlight, finishHighlight, requestHighlight, type Spans } from './highlight-jobs';

const code = (text: string) => ({ text, lang: 'go', scheme: 'dark' as const });
const spans: Spans = [[1, '#fff']];
/**
 * Ids start at 1, so -1 matches no job.
 */
const activeId = () => activeJob.get()?.id ?? -1;

test('jobs run one at a time, and equal ones share a result', () => {
  const [first, twin, second] = [vi.fn(), vi.fn(), vi.fn()];
  requestHighlight(code('a'), first);
  requestHighlight(code('a'), twin);
  requestHighlight(code('b'), second);
  const id = activeId();
  expect(activeJob.get()?.text).toBe('a');

  // This is the id of `b`, since the twin shares the job of `a` and takes no number. An answer for
  // a job that still waits is ignored.
  finishHighlight(id + 1, spans);
  expect(first).not.toHaveBeenCalled();
  finishHighlight(id, spans);
  expect([first.mock.calls, twin.mock.calls]).toEqual([[[spans]], [[spans]]]);
  expect(activeJob.get()?.text).toBe('b');

  finishHighlight(activeId(), null);
  expect(second).toHaveBeenCalledWith(null);
  expect(activeJob.get()).toBeNull();

  // Also "cannot be coloured" is remembered.
  const again = vi.fn();
  expect(requestHighlight(code('b'), again)).toBeUndefined();
  expect(again).toHaveBeenCalledWith(null);
});

test('a job that nobody waits for any more is dropped, and its late answer ignored', () => {
  const cancel = requestHighlight(code('left'), vi.fn());
  const late = activeId();
  requestHighlight(code('next'), vi.fn());
  cancel?.();
  expect(activeJob.get()?.text).toBe('next');
  finishHighlight(late, spans);
  expect(cachedHighlight(code('left'))).toBeUndefined();
  // Left in the queue, `next` would take the first answer of the following test, and every later
  // answer would land one job behind.
  finishHighlight(activeId(), spans);
});

test('the forty newest results are kept', () => {
  // Runs 41 jobs, from 0 to 40, one more than are kept.
  for (let job = 0; job <= 40; job += 1) {
    requestHighlight(code(`kept ${job}`), vi.fn());
    finishHighlight(activeId(), spans);
  }
  expect(cachedHighlight(code('kept 0'))).toBeUndefined();
  expect(cachedHighlight(code('kept 1'))).toBe(spans);
});
