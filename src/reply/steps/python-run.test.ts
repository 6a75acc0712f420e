/*
 * Feeds followRun the answers that a query can give, undefined while there is none, and checks
 * what comes back. Finished runs stay in a store that the tests share, so each test uses ids of
 * its own.
 */
import { expect, it } from 'vitest';

import { followRun } from './python-run';

const done = (code: string) => ({ state: 'done', code, ok: true });

it('follows a run, and shows a finished one at once the next time', () => {
  expect(followRun('a', undefined)).toBe('loading');
  expect(followRun('a', { state: 'running', code: '', output: '1\n' })).toMatchObject({ done: false, output: '1\n' });
  // Only finished runs are kept, so the running one is not remembered.
  expect(followRun('a', undefined)).toBe('loading');
  const run = followRun('a', done('x'));
  expect(followRun('a', undefined)).toBe(run);
  expect(followRun('a', done('x'))).toBe(run);
});

// The last answer says that it is done but has no code, which makes it no run.
it.each([new Error('Run not found'), null, { state: 'done' }])('forgets a run that is gone: %s', (answer) => {
  followRun('b', done('x'));
  expect(followRun('b', answer)).toBe('missing');
  expect(followRun('b', undefined)).toBe('loading');
});

it('keeps 24 finished runs', () => {
  for (let index = 0; index < 25; index += 1) followRun(`run ${index}`, done('x'));
  // The 25th run pushes out the oldest.
  expect(followRun('run 0', undefined)).toBe('loading');
  expect(followRun('run 1', undefined)).toMatchObject({ code: 'x' });
});

it('lists the files that were not kept', () => {
  const skipped = [{ path: 'a.bin', size: 5, reason: 7 }, { size: 3 }, 'b'];
  expect(followRun('c', { code: '', skipped })).toEqual({ code: '', done: false, skipped: [{ path: 'a.bin', size: 5, reason: '' }] });
});
