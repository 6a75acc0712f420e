import type { ConvexReactClient } from 'convex/react';

import { readFileWords } from '@/app-state/file-words';
import type { LibraryFilePick } from '@/foundation/backend/library-pick';
import { untilDone } from '@/foundation/backend/line';
import { action } from '@/foundation/backend/reference';
import type { SentAttachment } from '@/foundation/backend/message-parts';
import { Aborted } from '@/foundation/calling-off';
import { decodeTextFile } from '@/foundation/codecs';
import { FileProblem } from '@/foundation/file-kinds/limits';
import { PROBLEM_WORDS } from '@/foundation/file-kinds/problem-words';
import { record, text as textOf } from '@/foundation/readers';
import { inWrittenOrder } from '@/foundation/written-order';
import { localFile } from '@/platform/local-file';

import type { DraftAttachment, PickedFile } from './draft-attachment';
import { attachmentType, isReadableDocument, isReadHere, isTextAttachment, type AttachedFile } from './file-types';
import type { StoredFile } from './store-file';

/** Longer texts are read by the backend. */
const LONG_TEXT_FILE_BYTES = 200_000;

const UNREADABLE = 'This document couldn’t be read just now.';

type ToRead = { storageId: string; name: string; plainText?: true };

const convert = action<ToRead>('attachmentMarkdown:convert');

type ReadDocument = (args: ToRead) => Promise<unknown>;

/** Has the backend read documents. When the line is gone it waits for another. */
export const documentReader =
  (client: ConvexReactClient): ReadDocument =>
  (args) =>
    untilDone(client, { look: async () => undefined, call: () => client.action(convert, args) });

/** The work was called off after the file had been stored. Whoever stored it deals with what is there now. */
export class LandedThenAborted extends Error {
  override name = 'AbortError';
  constructor(readonly stored: StoredFile) {
    super('Called off after the upload landed.');
  }
}

interface Preparing {
  id: string;
  file: PickedFile;
  store: (file: PickedFile, onProgress: (fraction: number) => void) => Promise<StoredFile>;
  readDocument: ReadDocument;
  onProgress: (fraction: number) => void;
  /** The backend begins to read the file. */
  onReading: () => void;
  signal: AbortSignal;
}

type Words = Pick<SentAttachment, 'text' | 'skippedReason'>;

/** Stores a file and has it read, on the phone or by the backend. */
export async function prepareAttachment({ id, file, store, readDocument, onProgress, onReading, signal }: Preparing) {
  const type = attachmentType(file);
  const isText = isTextAttachment(file);
  const isLong = isText && file.size > LONG_TEXT_FILE_BYTES;

  const [stored, wordsHere] = await Promise.all([
    store({ ...file, type }, onProgress),
    isReadHere(file) || (isText && !isLong) ? readHere(file, () => localFile.bytes(file.uri)) : undefined,
  ]);
  const bail = () => {
    if (signal.aborted) throw new LandedThenAborted(stored);
  };
  bail();

  let words = wordsHere;
  if (!words && (isLong || isReadableDocument(file))) {
    onReading();
    words = await readStored(readDocument, stored.storageId, file.name, isLong);
    bail();
  }
  const pixels = pixelsOf(type, file) ?? pixelsOf(type, stored);
  const sent: SentAttachment = { id, name: file.name, size: file.size, type, storageId: stored.storageId, ...pixels, ...words };
  return { stored, sent };
}

type KeptFile = Omit<LibraryFilePick, 'bytes'> & { storageId: string };

interface PreparingKept extends Pick<Preparing, 'id' | 'readDocument' | 'signal'> {
  file: KeptFile;
  onReading?: () => void;
}

/** Has a file of the library read that the backend holds already. */
export async function prepareKept({ id, file, readDocument, onReading, signal }: PreparingKept): Promise<SentAttachment> {
  const { name, size, storageId } = file;
  const type = attachmentType(file);
  let words: Words | undefined;
  if (keptNeedsReading(file)) {
    onReading?.();
    const { originalUrl } = file;
    words =
      originalUrl && isReadHere(file)
        ? await readHere(file, () => download(originalUrl, signal))
        : await readStored(readDocument, storageId, name, isTextAttachment(file));
    if (signal.aborted) throw new Aborted();
  }
  return { id, name, size, type, storageId, ...pixelsOf(type, file), ...words };
}

export const keptNeedsReading = (file: AttachedFile) => isTextAttachment(file) || isReadableDocument(file) || isReadHere(file);

async function download(url: string, signal: AbortSignal): Promise<Uint8Array> {
  const response = await fetch(url, { signal });
  if (!response.ok) throw new Error(`The file answered with status ${response.status}.`);
  return new Uint8Array(await response.arrayBuffer());
}

async function readHere(file: AttachedFile, load: () => Promise<Uint8Array>): Promise<Words> {
  try {
    const bytes = await load();
    if (!isReadHere(file)) return { text: decodeTextFile(bytes) };
    const { text, clipped } = await readFileWords(file, bytes);
    const isWhole = !clipped && text.length <= LONG_TEXT_FILE_BYTES;
    return { text: isWhole ? text : `${text.slice(0, LONG_TEXT_FILE_BYTES)}\n\nThis is only the beginning of the file.` };
  } catch (error) {
    if (error instanceof FileProblem) return { skippedReason: PROBLEM_WORDS[error.code] };
    console.warn('Couldn’t read an attached file.', error);
    return { skippedReason: UNREADABLE };
  }
}

async function readStored(read: ReadDocument, storageId: string, name: string, plainText: boolean): Promise<Words> {
  try {
    const answer = record(await read({ storageId, name, ...(plainText && { plainText }) }));
    if (answer?.kind === 'text') return typeof answer.text === 'string' ? { text: answer.text } : {};
    const skippedReason = answer?.kind === 'skipped' ? textOf(answer.reason) : undefined;
    return skippedReason ? { skippedReason } : {};
  } catch (error) {
    console.warn('Couldn’t read an attached document.', error);
    return { skippedReason: UNREADABLE };
  }
}

/** Whole pixels, of a picture whose size is known. */
export function pixelsOf(type: string, { width, height }: { width?: number; height?: number }) {
  if (!type.startsWith('image/') || !width || !height) return undefined;
  return { width: Math.round(width), height: Math.round(height) };
}

/** Pictures are named in the text of a message, so no two of them have one name. */
export function nameOnMessage(given: string, isPicture: boolean, drafts: readonly Pick<DraftAttachment, 'name'>[]) {
  // Names of a Mac have their accents apart, and nobody could type them.
  const name = inWrittenOrder(given).normalize('NFC');
  return isPicture ? freeName(name, new Set(drafts.map((draft) => draft.name.toLowerCase()))) : name;
}

/** The name, or the next one with a number that is not taken. `taken` holds names in lower case. */
export function freeName(name: string, taken: ReadonlySet<string>): string {
  const dot = name.lastIndexOf('.');
  const end = dot > 0 ? dot : name.length;
  let free = name;
  for (let count = 2; taken.has(free.toLowerCase()); count += 1) free = `${name.slice(0, end)}-${count}${name.slice(end)}`;
  return free;
}
