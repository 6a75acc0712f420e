import { afterEach, expect, it, vi } from 'vitest';

import { cacheFiles } from './files';

afterEach(() => vi.restoreAllMocks());

it('removes a folder and nothing beside it', () => {
  for (const path of ['kept/a', 'kept/b', 'kept-other/a', 'kept']) cacheFiles.write(path, path);
  cacheFiles.removeFolder('kept');
  expect(['kept/a', 'kept/b', 'kept-other/a', 'kept'].map(cacheFiles.read)).toEqual([null, null, 'kept-other/a', 'kept']);
});

it('keeps what the browser has no room for in memory, and no older text behind it', () => {
  cacheFiles.write('kept/a', 'old');
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  cacheFiles.write('kept/a', 'new');
  expect(cacheFiles.read('kept/a')).toBe('new');
  expect(Object.values(localStorage)).not.toContain('old');
  cacheFiles.removeFolder('kept');
  expect(cacheFiles.read('kept/a')).toBeNull();
});
