import type { ConvexReactClient } from 'convex/react';

import { fieldOf, partsOf, type Place } from '@/app-state/begun-words';
import { sendPlain } from '@/app-state/plain-words';
import { savesAsTyped } from '@/app-state/save-as-typed';
import { isDocumentGoneError, isThreadShutError } from '@/foundation/backend/errors';
import { threadApi } from '@/foundation/backend/thread-api';
import { record, text } from '@/foundation/readers';

import { isVersion, keepVersion } from './keep-version';

const KIND = 'document';

/** Where the text of a document is written. */
export const documentPlace = (documentId: string, threadId: string | null): Place => ({ at: fieldOf(KIND, documentId), threadId });

savesAsTyped(KIND, {
  failed: "Couldn't save your changes",
  saved(client, place) {
    const { id: documentId } = partsOf(place.at);
    const save = (content: string) => write(client, place, documentId, content);
    return {
      place,
      look: async () => (await storedDocument(client, documentId))?.content ?? null,
      save,
      setAside: async (content, isStored) => keepVersion(client, documentId, isStored ? undefined : () => save(content)),
      isAside: (content) => isVersion(client, documentId, content),
      gone: 'This document is gone',
    };
  },
});

/** Null when there is no such document any more: it goes when its thread is locked. */
async function write(client: ConvexReactClient, { threadId }: Place, documentId: string, content: string) {
  try {
    await sendPlain(client, threadId ?? null, threadApi.documents.updateDocumentContent, { documentId, content }, { atOnce: true });
    return undefined;
  } catch (error) {
    if (isDocumentGoneError(error) || isThreadShutError(error)) return null;
    throw error;
  }
}

async function storedDocument(client: ConvexReactClient, documentId: string) {
  const fields = record(await client.query(threadApi.documents.getDocument, { documentId }));
  return fields && { content: text(fields.content) ?? '', title: text(fields.title) };
}
