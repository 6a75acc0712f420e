import type { ConvexReactClient } from 'convex/react';

import { isMissingFunction } from '@/foundation/backend/errors';
import { threadApi } from '@/foundation/backend/thread-api';
import { record } from '@/foundation/readers';
import { showAlert } from '@/platform/alert';

import { versionLabel } from '../version-words';
import { readVersions, type Version } from './version';

type Client = Pick<ConvexReactClient, 'mutation' | 'query'>;

/**
 * To be called before `mine`, which was made from `over`, is written: what somebody else has written since then stays as a
 * version of its own, and the person hears of it. Gives the text that `mine` takes the place of.
 */
export async function keepOtherText(client: Client, documentId: string, over: string, mine: string): Promise<string> {
  const stored = await storedText(client, documentId);
  if (stored === undefined || stored === over || stored === mine) return over;
  const newest = await newestVersion(client, documentId);
  if (!newest) return over;
  // The backend takes what one person writes within a while for one version. One that was brought back is never written over.
  if (newest.by === 'user') await client.mutation(threadApi.versions.restore, { versionId: newest.id });
  showAlert(
    'Changed elsewhere, too',
    `While you were writing, this document was also changed in another place. That text is kept as ${versionLabel(newest.number).toLowerCase()}.`,
  );
  return stored;
}

/** As the backend has it now. What a screen follows may be older than the last connection: any new answer brings it up to date. */
async function storedText(client: Client, documentId: string): Promise<string | undefined> {
  await client.query(threadApi.documents.getDocumentTail, { documentId, lines: 1 }).catch(() => {});
  const content = record(await client.query(threadApi.documents.getDocument, { documentId }))?.content;
  return typeof content === 'string' ? content : undefined;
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
