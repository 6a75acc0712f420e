/*
 * Follows one store of posters through a single test, with writing replaced. The steps build on
 * each other, since the posters and the count of removals carry over.
 */
import { expect, it, vi } from 'vitest';

import { posterFiles } from '@/platform/poster-files';

import { keepPoster, posterFor } from './posters';

it('writes no file for a locked thread, and takes away those that nobody shows any more', async () => {
  const write = vi.spyOn(posterFiles, 'write').mockImplementation((name) => `file:///${name}`);
  const remove = vi.spyOn(posterFiles, 'remove');

  expect(await keepPoster('secret', 'dark-1', 'AAAA', true)).toEqual({ uri: 'data:image/png;base64,AAAA', lookId: 'dark-1' });
  expect(write).not.toHaveBeenCalled();

  await keepPoster('first', 'dark-1', 'AAAA');
  const old = posterFor('first')!.uri;
  await keepPoster('first', 'light-1', 'BBBB');
  expect(remove.mock.calls).toEqual([[old]]);
  expect([posterFor('first', 'dark-1'), posterFor('first', 'light-1')?.lookId]).toEqual([null, 'light-1']);

  // These 12 push out the two oldest, "secret" and "first". Only "first" has a file, so removals
  // go from one to two.
  for (let i = 0; i < 12; i++) await keepPoster(`more ${i}`, 'dark-1', 'AAAA');
  expect(posterFor('secret') ?? posterFor('first')).toBeNull();
  expect(remove).toHaveBeenCalledTimes(2);

  write.mockImplementation(() => {
    throw new Error('No room');
  });
  // The write fails before the old poster is dropped, so that one stays.
  expect(await keepPoster('more 3', 'light-1', 'AAAA')).toBeNull();
  expect(posterFor('more 3')?.lookId).toBe('dark-1');
});
