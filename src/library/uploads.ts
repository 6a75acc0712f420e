import type { ConvexReactClient } from 'convex/react';

import { deleteCachedCopy } from '@/attachments/cached-copies';
import type { PickedFile } from '@/attachments/draft-attachment';
import { attachmentType, isVideoType, MAX_FILE_BYTES, MAX_VIDEO_BYTES } from '@/attachments/file-types';
import { holdFile, LIBRARY } from '@/attachments/held-files';
import type { PickOutcome } from '@/attachments/pick-from-phone';
import { libraryApi } from '@/attachments/library-api';
import { shrinkForSending } from '@/attachments/shrink-pictures';
import { storePicked, UploadRefused } from '@/attachments/store-file';
import { UploadError } from '@/attachments/upload-file';
import { ownWords } from '@/foundation/backend/errors';
import { bailIfAborted, waitFor } from '@/foundation/calling-off';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { oneByOne } from '@/foundation/one-by-one';
import { createStore, useStore } from '@/foundation/store';
import { tellFailure } from '@/foundation/tell-failure';
import { askBeforeClosing } from '@/platform/hold-page';
import { randomId } from '@/platform/random-id';

import type { LibraryFolder } from './folder';
import type { LibraryItem } from './item';
import type { Page } from './paging';

export interface LibraryUpload {
  id: string;
  name: string;
  /** From 0 to 1. */
  progress: number;
  status: 'waiting' | 'uploading' | 'failed';
  folderId: string | null;
  /** Why it failed. */
  error?: string;
  /** The person's library has no room for it. */
  storageFull?: boolean;
}

export const UPLOAD_FAILED = 'Couldn’t upload this file. Try again.';

/** A smaller step is not worth drawing. */
const PROGRESS_STEP = 0.04;

/** They outlive every screen, so that a file arrives although the library was closed. */
const uploads = createStore<readonly LibraryUpload[]>([]);
const inTurn = oneByOne();
let stay = new AbortController();

forgetOnSignOut('uploads to the library', () => {
  stay.abort();
  stay = new AbortController();
  uploads.set([]);
});

/** How many files are on their way. They need the app, and their person signed in. */
export const countUploads = () => uploads.get().filter(({ status }) => status !== 'failed').length;

askBeforeClosing(() => countUploads() > 0);

export const useLibraryUploads = () => useStore(uploads);

export const dismissUpload = (id: string): void => uploads.set((all) => all.filter((upload) => upload.id !== id));

const change = (id: string, fields: Partial<LibraryUpload>) =>
  uploads.set((all) => all.map((upload) => (upload.id === id ? { ...upload, ...fields } : upload)));

/** Stores files in the library one after the other, in the background. */
export function uploadToLibrary(client: ConvexReactClient, files: readonly PickedFile[], folderId: string | null = null): void {
  if (files.length === 0) return;
  const queued = files.map((file) => ({ id: randomId(), file }));
  const entries = queued.map(({ id, file }): LibraryUpload => ({ id, name: file.name, progress: 0, status: 'waiting', folderId }));
  const isRetried = ({ status, name }: LibraryUpload) => status === 'failed' && files.some((file) => file.name === name);
  uploads.set((all) => [...all.filter((upload) => !isRetried(upload)), ...entries]);
  const { signal } = stay;
  for (const { id, file } of queued) void inTurn(() => upload(client, id, file, folderId, signal));
}

/** Stores what the person picks on the phone. */
export async function uploadPicked(client: ConvexReactClient, pick: () => Promise<PickOutcome>, folderId?: string): Promise<void> {
  const picked = await pick();
  if (picked.kind === 'problem') tellFailure('Couldn’t open that', picked.notice.message);
  else if (picked.kind === 'files') uploadToLibrary(client, picked.files, folderId);
}

async function upload(client: ConvexReactClient, id: string, file: PickedFile, folderId: string | null, signal: AbortSignal) {
  let sent = file;
  let shown = 0;
  const onProgress = (progress: number) => {
    if (signal.aborted || (progress < 1 && progress < shown + PROGRESS_STEP)) return;
    shown = progress;
    change(id, { progress });
  };
  try {
    bailIfAborted(signal);
    const typed = { ...file, type: attachmentType(file) };
    refuseTooLarge(typed);
    change(id, { status: 'uploading' });
    sent = await shrinkForSending(typed, signal);
    bailIfAborted(signal);
    const toStore = { ...sent, type: attachmentType(sent) };
    // A call to the backend of somebody who has left may never end, and others wait in line behind it.
    const storing = storePicked(client, toStore, { listed: true, ...(folderId && { folderId }), onProgress, signal });
    const stored = await waitFor(storing, signal);
    // A backend without a library keeps the bytes where nobody would find them.
    if (!stored.fileId) throw new Error('The backend has no library to put this file in.');
    holdFile(stored.fileId, LIBRARY);
    if (!stored.fresh) await waitFor(refuseElsewhere(client, stored.fileId, toStore.name, folderId), signal);
    dismissUpload(id);
  } catch (error) {
    if (!signal.aborted) fail(id, error);
  } finally {
    deleteCachedCopy(file.uri);
    if (sent.uri !== file.uri) deleteCachedCopy(sent.uri);
  }
}

const MIB = 1024 * 1024;

function refuseTooLarge({ type, size }: Pick<PickedFile, 'type' | 'size'>): void {
  if (type.startsWith('image/')) return;
  const [what, most] = isVideoType(type) ? ['Videos', MAX_VIDEO_BYTES] : ['Files', MAX_FILE_BYTES];
  if (size > most) throw new UploadRefused(`${what} can be up to ${most / MIB} MB.`, 'too_large');
}

/** A backend may keep one file for equal ones. If that lies elsewhere, the person is told where. */
async function refuseElsewhere(client: ConvexReactClient, fileId: string, name: string, folderId: string | null) {
  const found = await findFile(client, fileId);
  if (!found || (found.name === name && found.folderId === folderId)) return;
  const folders = (await client.query(libraryApi.folders, {})) as LibraryFolder[];
  const folder = folders.find(({ id }) => id === found.folderId);
  throw new UploadRefused(`It’s in your library already, as “${found.name}”${folder ? ` in “${folder.name}”` : ''}.`, 'elsewhere');
}

async function findFile(client: ConvexReactClient, fileId: string): Promise<LibraryItem | undefined> {
  for (let cursor: string | null = null; ; ) {
    const paginationOpts = { numItems: 100, cursor };
    const answer = (await client.query(libraryApi.files, { view: 'all', paginationOpts })) as Page<LibraryItem>;
    const found = answer.page.find(({ id }) => id === fileId);
    if (found || answer.isDone) return found;
    cursor = answer.continueCursor;
  }
}

function fail(id: string, error: unknown): void {
  if (error instanceof UploadRefused) {
    change(id, { status: 'failed', error: error.message, storageFull: error.reason === 'storage_full' });
    return;
  }
  console.warn('Couldn’t upload to the library.', error);
  // What the storage says is for developers.
  change(id, { status: 'failed', error: error instanceof UploadError ? UPLOAD_FAILED : ownWords(error, UPLOAD_FAILED) });
}
