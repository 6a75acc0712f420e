import type { ConvexReactClient } from 'convex/react';

import { isMissingFunction } from '@/foundation/backend/errors';
import { threadApi } from '@/foundation/backend/thread-api';
import { whileHere } from '@/foundation/forget-user';
import { record, text } from '@/foundation/readers';
import { showAlert } from '@/platform/alert';
import { isPersonWriting } from '@/platform/person-busy';

import { versionLabel } from '../version-words';
import type { KeptText } from './kept-texts';
import { readVersions, type Version } from './version';

type Client = Pick<ConvexReactClient, 'mutation' | 'query'>;
type Known = readonly (string | undefined)[];

const LOOK_AGAIN_MS = 1000;

/** An alert would take the next words of whoever writes on, and a space of theirs would answer it unread. */
async function tellAfterWriting(message: string) {
  while (isPersonWriting()) await whileHere(new Promise((resolve) => setTimeout(resolve, LOOK_AGAIN_MS)));
  showAlert('Changed elsewhere, too', message);
}

/**
 * To be called before a text of this person is written: what somebody else has written stays as a version of its own, and
 * the person hears of it. `known` are the texts that aren't somebody else's. Gives the one that is written over.
 */
export async function keepOtherText(client: Client, documentId: string, known: Known): Promise<string | undefined> {
  const { stored, title } = await storedDocument(client, documentId);
  if (stored === undefined || known.includes(stored)) return stored;
  const newest = await newestVersion(client, documentId);
  if (!newest) return undefined;
  // The backend takes what one person writes within a while for one version. One that was brought back is never written over.
  if (newest.by === 'user') await client.mutation(threadApi.versions.restore, { versionId: newest.id });
  void tellAfterWriting(
    `While you were writing, ${title ? `“${title}”` : 'a document'} was also changed in another place. That text is kept as ${versionLabel(newest.number).toLowerCase()}.`,
  );
  return stored;
}

/**
 * For a text that an earlier run of the app could not save: when somebody has changed the document since, theirs is the newer
 * one. It stays, the left text becomes a version, and the person hears of it. Tells whether that was so.
 *
 * On the way the left text stands in the document. `note` keeps which version belongs over it, in case the app closes then.
 */
export async function keepBeneath(
  client: Client,
  documentId: string,
  known: Known,
  { content: left, above }: KeptText,
  note: (above: string) => void,
): Promise<boolean> {
  const { stored, title } = await storedDocument(client, documentId);
  let newer = stored === left ? above : undefined;
  const bringBack = (versionId: string) => client.mutation(threadApi.versions.restore, { versionId });
  if (newer === undefined) {
    if (stored === undefined || known.includes(stored)) return false;
    const newest = await newestVersion(client, documentId);
    if (!newest) return false;
    newer = newest.id;
    // As above: the left text would take the place of the version.
    if (newest.by === 'user') await bringBack(newer);
    note(newer);
    await client.mutation(threadApi.documents.updateDocumentContent, { documentId, content: left });
  }
  const kept = await newestVersion(client, documentId);
  // Unless somebody has written on meanwhile.
  if ((await storedDocument(client, documentId)).stored === left) await bringBack(newer);
  const place = kept ? versionLabel(kept.number).toLowerCase() : 'a version';
  void tellAfterWriting(
    `What you wrote in ${title ? `“${title}”` : 'a document'} before Korvu closed wasn’t saved in time. It is kept as ${place}.`,
  );
  return true;
}

/** As the backend has it now. What a screen follows may be older than the last connection: any new answer brings it up to date. */
async function storedDocument(client: Client, documentId: string) {
  await client.query(threadApi.documents.getDocumentTail, { documentId, lines: 1 }).catch(() => {});
  const { content, title } = record(await client.query(threadApi.documents.getDocument, { documentId })) ?? {};
  return { stored: typeof content === 'string' ? content : undefined, title: text(title) };
}

/** None from a backend that keeps no versions: there is no place for the other text then. */
async function newestVersion(client: Client, documentId: string): Promise<Version | undefined> {
  try {
    return readVersions(await client.query(threadApi.versions.list, { thing: { documentId } }))[0];
  } catch (error) {
    if (isMissingFunction(error)) return undefined;
    throw error;
  }
}
