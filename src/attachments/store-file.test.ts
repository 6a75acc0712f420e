/*
 * Runs `storeFile` on mocked steps, so that nothing touches a network or a phone. `steps` gives a
 * set in which the whole upload succeeds, and each test replaces the steps that it wants to go
 * differently. The tests then look at the result and at what the steps were called with.
 */
import { beforeEach, expect, it, vi } from 'vitest';

import { libraryUploadsMissing, resetLibraryUploads, storeFile, type StoreSteps } from './store-file';

// The module only has to be importable, as the steps that would use it are passed in.
vi.mock('@/platform/local-file', () => ({ localFile: {} }));

const file = { uri: 'file:a', name: 'a.png', type: 'image/png', size: 5 };
/**
 * The width and height are those of the full picture, and they end up on the stored file.
 */
const small = { uri: 'file:small', type: 'image/webp', width: 4000, height: 3000 };

function steps(changed: Partial<StoreSteps> = {}) {
  const all: StoreSteps = {
    hash: async () => 'ab',
    smallCopy: async () => small,
    begin: async () => ({ kind: 'upload', url: 'url', thumbUrl: 'thumb' }),
    finish: async ({ storageId }) => ({ file: { storageId, fileId: 'f' } }),
    unlistedUrl: async () => 'plain',
    // The storage id repeats the address, which shows where the bytes were sent.
    send: async ({ url }) => `stored at ${url}`,
    bail: () => {},
    ...changed,
  };
  return Object.fromEntries(Object.entries(all).map(([name, run]) => [name, vi.fn(run as never)])) as unknown as StoreSteps;
}

// That uploads were found missing is remembered in the module, so it would carry over from one
// test to the next.
beforeEach(resetLibraryUploads);

it('sends a file and its small copy, and tells the library of both', async () => {
  const made = steps();
  // It is fresh because `finish` gives back the same storage id that `send` returned. Another id
  // would mean that the library kept other bytes.
  expect(await storeFile({ file, listed: true, folderId: 'x' }, made)).toEqual({
    storageId: 'stored at url',
    fileId: 'f',
    fresh: true,
    width: 4000,
    height: 3000,
  });
  const known = { name: 'a.png', type: 'image/png', sha256: 'ab', folderId: 'x' };
  // `begin` gets the size and hears that a small copy will follow. `finish` gets neither, but the
  // pixels and both storage ids.
  expect(made.begin).toHaveBeenCalledWith({ ...known, size: 5, thumb: true });
  const sizes = { width: 4000, height: 3000, thumbId: 'stored at thumb' };
  expect(made.finish).toHaveBeenCalledWith({ ...known, ...sizes, storageId: 'stored at url' });
});

it('goes on without a small copy, a hash or the copy’s transfer', async () => {
  const fail = async () => {
    throw new Error('no');
  };
  // The small copy is made here and only its transfer fails, so its pixels still reach `finish`
  // while `thumbId` is left out.
  const made = steps({ hash: fail, send: async ({ url }) => (url === 'thumb' ? fail() : 'stored') });
  await storeFile({ file, listed: true }, made);
  expect(made.finish).toHaveBeenCalledWith({ name: 'a.png', type: 'image/png', storageId: 'stored', width: 4000, height: 3000 });
});

it('sends nothing that the library has, and nothing that it refuses', async () => {
  const onProgress = vi.fn();
  const kept = steps({ begin: async () => ({ kind: 'kept', file: { storageId: 's', fileId: 'old' } }) });
  expect(await storeFile({ file, listed: true, onProgress }, kept)).toMatchObject({ fileId: 'old', fresh: false });
  // Nothing is transferred, so the progress jumps to 1 in a single call.
  expect(onProgress.mock.calls).toEqual([[1]]);

  const refused = steps({ begin: async () => ({ kind: 'refused', message: 'Full.', reason: 'storage_full' }) });
  await expect(storeFile({ file, listed: true }, refused)).rejects.toMatchObject({ message: 'Full.', reason: 'storage_full' });
  expect(kept.send).not.toHaveBeenCalled();
  expect(refused.send).not.toHaveBeenCalled();
});

it('stores files outside a library that the backend lacks, and asks again after a while', async () => {
  let now = 1000;
  const made = steps({
    now: () => now,
    begin: async () => {
      // `storeFile` falls back only on an error that `isMissingFunction` recognises, and rethrows
      // others.
      throw new Error("Could not find public function for 'library/uploads:begin'.");
    },
  });
  const store = () => storeFile({ file, listed: true }, made);
  expect(await store()).toEqual({ storageId: 'stored at plain', fresh: false });
  await store();
  // The second file came within the five minutes, so it went straight to the unlisted URL.
  expect(made.begin).toHaveBeenCalledTimes(1);
  // 300,000 ms are exactly the five minutes. The comparison is strict, so at that moment the
  // library is asked again.
  now += 300_000;
  expect(libraryUploadsMissing(now)).toBe(false);
  await store();
  expect(made.begin).toHaveBeenCalledTimes(2);
});
