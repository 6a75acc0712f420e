import type { ConvexReactClient } from 'convex/react';

import { isMissingFunction } from '@/foundation/backend/errors';
import { threadApi } from '@/foundation/backend/thread-api';
import { record, text } from '@/foundation/readers';

import { versionLabel } from '../version-words';
import { tellWhenFree } from './tell-when-free';
import { readVersions, readWholeVersion, type Version } from './version';

/**
 * Has a text outlive the next one as a version of its own, and tells the person. It is the one that is stored, or what
 * `write` puts in its place for that. Comes false from a backend that keeps no versions.
 */
export async function keepVersion(client: ConvexReactClient, documentId: string, write?: () => Promise<unknown>): Promise<boolean> {
  const seal = async () => {
    const [newest] = await versionsOf(client, documentId);
    // The backend takes what one person writes within a while for one version. One that was brought back is never written over.
    if (newest?.by === 'user') await client.mutation(threadApi.versions.restore, { versionId: newest.id });
    return newest;
  };
  let kept = await seal();
  if (!kept) return false;
  if (write) {
    await write();
    kept = await seal();
  }
  const name = await nameOf(client, documentId);
  const place = kept ? versionLabel(kept.number).toLowerCase() : 'a version';
  tellWhenFree(
    'Changed elsewhere, too',
    write
      ? `What you wrote in ${name} before Korvu closed wasn’t saved in time. It is kept as ${place}.`
      : `While you were writing, ${name} was also changed in another place. That text is kept as ${place}.`,
  );
  return true;
}

async function nameOf(client: ConvexReactClient, documentId: string): Promise<string> {
  const title = text(record(await client.query(threadApi.documents.getDocument, { documentId }))?.title);
  return title ? `“${title}”` : 'a document';
}

/**
 * Whether a text has just been kept so by another device: beneath the newest version, with its copy that was brought back. Who
 * has written it is told as well.
 */
export async function isVersion(client: ConvexReactClient, documentId: string, content: string): Promise<boolean> {
  const [, ...former] = await versionsOf(client, documentId);
  const texts = former.slice(0, 2).map(async ({ id }) => readWholeVersion(await client.query(threadApi.versions.get, { versionId: id }))?.content);
  const kept = former[(await Promise.all(texts)).indexOf(content)];
  if (!kept) return false;
  const name = await nameOf(client, documentId);
  tellWhenFree('Changed elsewhere, too', `While you were writing, ${name} was also changed in another place. What you wrote is kept as ${versionLabel(kept.number).toLowerCase()}.`);
  return true;
}

/** None from a backend that keeps no versions. */
async function versionsOf(client: ConvexReactClient, documentId: string): Promise<Version[]> {
  try {
    return readVersions(await client.query(threadApi.versions.list, { thing: { documentId } }));
  } catch (error) {
    if (isMissingFunction(error)) return [];
    throw error;
  }
}
