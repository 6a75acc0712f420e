import type { ConvexReactClient } from 'convex/react';

import { api } from '@/foundation/backend/api';
import { isMissingFunction } from '@/foundation/backend/errors';
import { LostLine, upToDate } from '@/foundation/backend/line';
import { bailIfAborted, waitFor } from '@/foundation/calling-off';
import { forgetOnSignOut } from '@/foundation/forget-user';

import { deleteCachedCopy } from './cached-copies';
import type { PickedFile } from './draft-attachment';
import { hashFile } from './hash-file';
import { libraryApi, type Beginning } from './library-api';
import { smallCopyOf, type SmallCopy } from './shrink-pictures';
import { uploadFile, UploadError, type Upload } from './upload-file';

export interface StoredFile {
  storageId: string;
  /** The file of the library that now holds the bytes. */
  fileId?: string;
  /** That file was made for this very upload. */
  fresh: boolean;
  /** Of a picture, in pixels. */
  width?: number;
  height?: number;
}

/** The library did not take a file. The message is the backend's sentence for the person. */
export class UploadRefused extends Error {
  override name = 'UploadRefused';
  constructor(
    message: string,
    /** Such as "storage_full". */
    readonly reason: string,
  ) {
    super(message);
  }
}

type ToStore = Pick<PickedFile, 'uri' | 'name' | 'type' | 'size' | 'width' | 'height'>;

interface Storing {
  file: ToStore;
  /** Whether it is to be a file of the person's library. */
  listed: boolean;
  folderId?: string;
  onProgress?: (fraction: number) => void;
}

type Args<Call> = Call extends { _args: infer Known } ? Known : never;

export interface StoreSteps {
  hash(): Promise<string | undefined>;
  smallCopy(): Promise<SmallCopy | undefined>;
  begin(args: Args<typeof libraryApi.begin>): Promise<Beginning>;
  finish(args: Args<typeof libraryApi.finish>): Promise<(typeof libraryApi.finish)['_returnType']>;
  unlistedUrl(): Promise<string>;
  send(upload: Omit<Upload, 'signal'>): Promise<string>;
  /** Throws when the work was called off. */
  bail(): void;
  now?(): number;
}

/** How long a backend that lacks the library's uploads is not asked for them again. */
const FALLBACK_MS = 5 * 60_000;
let foundMissingAt: number | null = null;

export const libraryUploadsMissing = (now = Date.now()) => foundMissingAt !== null && now - foundMissingAt < FALLBACK_MS;
export const resetLibraryUploads = () => void (foundMissingAt = null);
forgetOnSignOut('missing library uploads', resetLibraryUploads);

/** Brings a file to the backend. One that the library already has is not sent again. */
export async function storeFile({ file, listed, folderId, onProgress }: Storing, steps: StoreSteps): Promise<StoredFile> {
  const { uri, name, type, size } = file;
  const now = steps.now ?? Date.now;

  async function storeUnlisted(): Promise<StoredFile> {
    const url = await steps.unlistedUrl();
    steps.bail();
    return { storageId: await steps.send({ url, uri, type, onProgress }), fresh: false };
  }

  if (!listed || libraryUploadsMissing(now())) return storeUnlisted();

  const [sha256, small] = await Promise.all([
    steps.hash().catch(() => undefined),
    steps.smallCopy().catch(() => undefined),
  ]);
  steps.bail();

  const known = { name, type, ...(sha256 && { sha256 }), ...(folderId && { folderId }) };
  let beginning: Beginning;
  try {
    beginning = await steps.begin({ ...known, size, ...(small && { thumb: true }) });
  } catch (error) {
    if (!isMissingFunction(error)) throw error;
    foundMissingAt = now();
    return storeUnlisted();
  }
  steps.bail();

  const pixels = small && { width: small.width, height: small.height };
  if (beginning.kind === 'refused') throw new UploadRefused(beginning.message, beginning.reason);
  if (beginning.kind === 'kept') {
    onProgress?.(1);
    return { fresh: false, ...beginning.file, ...pixels };
  }

  const { url, thumbUrl } = beginning;
  const [storageId, thumbId] = await Promise.all([
    steps.send({ url, uri, type, onProgress }),
    small && thumbUrl
      ? steps.send({ url: thumbUrl, uri: small.uri, type: small.type }).catch(() => undefined)
      : undefined,
  ]);
  const end = await steps.finish({ storageId, ...known, ...pixels, ...(thumbId && { thumbId }) });
  if (!('file' in end)) throw new UploadRefused(end.message, end.reason);
  return { fresh: end.file.storageId === storageId, ...end.file, ...pixels };
}

interface Picked extends Omit<Storing, 'file'> {
  signal?: AbortSignal;
}

/** How often a file is sent when the line breaks, and the time in between. */
const MOST_TRIES = 5;
const PAUSE_MS = 1000;

/** Stores a file, if need be once there is a line again: it waits on the phone. */
export async function storePicked(client: ConvexReactClient, file: ToStore, { signal, ...how }: Picked) {
  let hash: Promise<string | undefined> | undefined;
  let copying: Promise<SmallCopy | undefined> | undefined;
  let small: SmallCopy | undefined;
  const copy = async () => (small = file.type.startsWith('image/') ? await smallCopyOf(file, signal) : undefined);
  const store = () =>
    storeFile(
      { file, ...how },
      {
        hash: () => (hash ??= hashFile(file.uri, file.size, signal)),
        smallCopy: () => (copying ??= copy()),
        begin: (args) => client.mutation(libraryApi.begin, args),
        finish: (args) => client.mutation(libraryApi.finish, args),
        unlistedUrl: () => client.mutation(api.messages.generateAttachmentUploadUrl, {}),
        send: (upload) => uploadFile({ ...upload, signal }),
        bail: () => bailIfAborted(signal),
      },
    );

  try {
    for (let tries = 1; ; tries += 1) {
      await waitFor(upToDate(client), signal);
      try {
        return await store();
      } catch (error) {
        const isBroken = error instanceof LostLine || (error instanceof UploadError && error.reason !== 'refused');
        if (!isBroken || tries === MOST_TRIES) throw error;
      }
      // The backend is asked anew where to send the file.
      await new Promise((resolve) => setTimeout(resolve, PAUSE_MS));
      bailIfAborted(signal);
    }
  } finally {
    deleteCachedCopy(small?.uri);
  }
}

/** Drops a file of the library that was made for a message which was never sent. */
export function discardStored(client: ConvexReactClient, fileId: string): void {
  client.mutation(libraryApi.discard, { fileId }).catch((error: unknown) => {
    console.warn('Couldn’t drop an unsent file.', error);
  });
}
