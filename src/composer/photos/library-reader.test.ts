/*
 * Checks the library reader against a fake library that records the offset and limit of each page
 * read. One test follows paging, a change during a read, the end of the library and unsubscribing;
 * the other covers refused access and failed reads.
 */
import { expect, it, vi } from 'vitest';

import type { PhotoLibrary } from '@/platform/photo-library';

import { createLibraryReader } from './library-reader';

/**
 * With 130 photos, a read of 60 from offset 120 gives the ten ids "120" to "129".
 */
function fakeLibrary(count: number, changed: Partial<PhotoLibrary> = {}) {
  const reads: [number, number][] = [];
  let tell = () => {};
  const library: PhotoLibrary = {
    permission: async () => ({ granted: false, canAskAgain: true }),
    askPermission: async () => ({ granted: true, canAskAgain: true }),
    async page(_, offset, limit) {
      reads.push([offset, limit]);
      // Keeps the read unfinished for a moment, so that a change can arrive in the middle of it.
      await Promise.resolve();
      return Array.from({ length: Math.max(0, Math.min(limit, count - offset)) }, (_, n) => ({ id: String(offset + n) }));
    },
    fileOf: async () => ({ uri: '', name: '', type: '', size: 0 }),
    onChange(listener) {
      tell = listener;
      return () => void (tell = () => {});
    },
    ...changed,
  };
  return { library, reads, tell: () => tell() };
}

it('reads page by page, and everything again after a change', async () => {
  const { library, reads, tell } = fakeLibrary(130);
  const reader = createLibraryReader(library);
  const stop = reader.start();
  const shows = (count: number) => vi.waitFor(() => expect(reader.view.get().photos).toHaveLength(count));
  // Does nothing, as no photos are there yet to continue from.
  reader.more();
  await vi.waitFor(() => expect(reader.view.get()).toMatchObject({ access: 'allowed', loading: false }));
  await shows(60);
  reader.more();
  // It comes while a page is read, and waits for it.
  tell();
  await shows(120);
  await vi.waitFor(() => expect(reads).toHaveLength(3));
  reader.more();
  await shows(130);
  // There are no more.
  reader.more();
  tell();
  // The change during the second read causes [0, 120]. The last page gives 10 of 60, which ends
  // paging, so the final change reads all 130 at once.
  await vi.waitFor(() => expect(reads).toEqual([[0, 60], [60, 60], [0, 120], [120, 60], [0, 130]]));
  stop();
  // Unsubscribing happens in a promise callback, which needs this turn to run.
  await Promise.resolve();
  tell();
  expect(reads).toHaveLength(5);
});

it.each([
  ['refused', { askPermission: async () => ({ granted: false, canAskAgain: false }) }],
  ['failed', { page: () => Promise.reject(new Error('no')) }],
] as const)('tells when it was %s', async (access, changed) => {
  // Keeps the expected warning of the failed case out of the test output.
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const reader = createLibraryReader(fakeLibrary(5, changed).library);
  reader.start();
  await vi.waitFor(() => expect(reader.view.get()).toEqual({ access, loading: false, photos: [] }));
});
