/*
 * Makes the attachment to send from a pick of the library. The words of documents and pages are
 * queried from the backend and travel as text, without a storage id. A file known by its URL alone
 * goes as it is, and a stored one passes through `prepareKept`, which reads it where needed.
 * Whatever is thrown on the way can be given to `pickFailure` for a sentence to show.
 */
import type { ConvexReactClient } from 'convex/react';

import { describeConvexError } from '@/foundation/backend/errors';
import { upToDate } from '@/foundation/backend/line';
import type { LibraryPick, LibraryWordsPick } from '@/foundation/backend/library-pick';
import type { SentAttachment } from '@/foundation/backend/message-parts';
import { threadApi } from '@/foundation/backend/thread-api';
import { bailIfAborted, waitFor } from '@/foundation/calling-off';
import { encodeUtf8 } from '@/foundation/codecs';
import { record } from '@/foundation/readers';

import { sentAsItIs } from './pick-of';
import { documentReader, prepareKept } from './prepare-attachment';

/** Says to the person what is wrong with a document or page of the library. */
export class WordsProblem extends Error {
  override name = 'WordsProblem';
}

/** Gets a pick ready that can't be attached as it lies in the library. */
export async function readPick(
  client: ConvexReactClient,
  id: string,
  pick: LibraryPick,
  signal: AbortSignal,
): Promise<SentAttachment> {
  if (pick.kind !== 'file') return readWords(client, pick, id, signal);
  // `prepareKept` wants the storage id on the file itself, so the bytes are taken out and spread
  // back in.
  const { bytes, ...file } = pick;
  if (!('storageId' in bytes)) return sentAsItIs(id, pick);
  return prepareKept({ id, file: { ...file, ...bytes }, readDocument: documentReader(client), signal });
}

export async function readWords(
  client: ConvexReactClient,
  { kind, itemId, name, type }: LibraryWordsPick,
  id: string,
  signal: AbortSignal,
): Promise<SentAttachment> {
  await waitFor(upToDate(client), signal);
  const item = record(
    kind === 'document'
      ? await client.query(threadApi.documents.getDocument, { documentId: itemId })
      : await client.query(threadApi.html.getHtmlArtifact, { htmlId: itemId }),
  );
  // The queries don't take the signal, so it is checked once they have answered, before a missing
  // item is reported.
  bailIfAborted(signal);
  if (!item) throw new WordsProblem(`“${name}” isn’t in your library any more.`);
  // Content that isn't a string counts as empty, and blank space alone is refused as well.
  const text = typeof item.content === 'string' ? item.content : '';
  if (!text.trim()) throw new WordsProblem(`“${name}” has nothing in it yet.`);
  // The size is in bytes of UTF-8, not in characters: "é" counts as two.
  return { id, name, size: encodeUtf8(text).length, type, text };
}

/** Why a pick could not be read, and whether that lies with what was picked. */
export function pickFailure(error: unknown): { reason: string; problem: boolean } {
  // The message of a `WordsProblem` is already written for the person. Other errors are logged and
  // put into words by `describeConvexError`.
  if (error instanceof WordsProblem) return { reason: error.message, problem: true };
  console.warn('Couldn’t get something from the library ready.', error);
  return { reason: describeConvexError(error), problem: false };
}
