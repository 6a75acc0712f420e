import { renderHook } from '@testing-library/react';
import type { ConvexReactClient } from 'convex/react';
import { getFunctionName, type FunctionReference } from 'convex/server';
import { expect, it, vi } from 'vitest';

import { storePicked, UploadRefused } from '@/attachments/store-file';
import { forgetUser } from '@/foundation/forget-user';

import { uploadToLibrary, useLibraryUploads } from './uploads';

vi.mock('@/attachments/store-file', async (load) => ({
  ...(await load<typeof import('@/attachments/store-file')>()),
  storePicked: vi.fn(),
}));

const client = {} as ConvexReactClient;
const file = (name: string, size = 1) => ({ uri: `blob:${name}`, name, type: '', size });
const stored = { storageId: 's', fileId: 'f', fresh: true };
const states = () => {
  const { result, unmount } = renderHook(useLibraryUploads);
  const shown = result.current.map(({ name, status, error }) => [name, status, error].filter(Boolean));
  unmount();
  return shown;
};

it('stores one file after the other, whatever becomes of each', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const names: string[] = [];
  vi.mocked(storePicked).mockImplementation(async (_, { name }) => {
    names.push(name);
    if (name === 'b') throw new UploadRefused('This takes a paid plan.', 'plan');
    return name === 'c' ? { storageId: 's', fresh: false } : stored;
  });
  const limit = 20 * 1024 * 1024;
  uploadToLibrary(client, [file('a', limit), file('b'), file('c'), file('d', limit + 1), file('e')]);
  await vi.waitFor(() => expect(states()).toHaveLength(3));
  expect(names).toEqual(['a', 'b', 'c', 'e']);
  expect(states()).toEqual([
    ['b', 'failed', 'This takes a paid plan.'],
    // Its bytes lie somewhere, but in no library.
    ['c', 'failed', expect.any(String)],
    ['d', 'failed', 'Files can be up to 20 MB.'],
  ]);
  uploadToLibrary(client, [file('d')]);
  expect(states()).toEqual([['b', 'failed', expect.any(String)], ['c', 'failed', expect.any(String)], ['d', 'waiting']]);
  forgetUser();
});

it('tells where a file is that the backend kept elsewhere', async () => {
  const kept = { id: 'f', name: 'plan.pdf', folderId: 'x' };
  const answers: Record<string, unknown> = {
    'library/browse:files {"numItems":100,"cursor":null}': { page: [], isDone: false, continueCursor: 'next' },
    'library/browse:files {"numItems":100,"cursor":"next"}': { page: [kept], isDone: true, continueCursor: '' },
    'library/browse:folders ': [{ id: 'x', name: 'Garden' }],
  };
  const query = async (reference: FunctionReference<'query'>, args: { paginationOpts?: object }) =>
    answers[`${getFunctionName(reference)} ${JSON.stringify(args.paginationOpts) ?? ''}`];
  const library = { query } as unknown as ConvexReactClient;
  vi.mocked(storePicked).mockReset().mockResolvedValue({ ...stored, fresh: false });
  uploadToLibrary(library, [file('plan.pdf')], 'x');
  uploadToLibrary(library, [file('plan.pdf'), file('copy.pdf')], 'y');
  const told = 'It’s in your library already, as “plan.pdf” in “Garden”.';
  await vi.waitFor(() => expect(states()).toEqual([['plan.pdf', 'failed', told], ['copy.pdf', 'failed', told]]));
  forgetUser();
});

it('leaves nothing behind for the next person, and holds up none of their files', async () => {
  vi.mocked(storePicked).mockReset();
  let land = (_: typeof stored) => {};
  vi.mocked(storePicked).mockImplementation(() => new Promise((resolve) => (land = resolve)));
  uploadToLibrary(client, [file('a'), file('b')]);
  await vi.waitFor(() => expect(storePicked).toHaveBeenCalledTimes(1));
  forgetUser();
  expect(states()).toEqual([]);
  expect(vi.mocked(storePicked).mock.calls[0]![2].signal?.aborted).toBe(true);

  const lateLanding = land;
  uploadToLibrary(client, [file('theirs')]);
  await vi.waitFor(() => expect(storePicked).toHaveBeenCalledTimes(2));
  expect(vi.mocked(storePicked).mock.lastCall![1].name).toBe('theirs');
  lateLanding(stored);
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(states()).toEqual([['theirs', 'uploading']]);
  forgetUser();
});
