import type { ConvexReactClient } from 'convex/react';

import { onePress } from '@/app-state/one-press';
import { libraryApi } from '@/attachments/library-api';
import { IN_A_MOMENT } from '@/foundation/backend/errors';
import { webOrigin } from '@/foundation/build-settings';
import { succeed } from '@/foundation/haptics';
import { record, text } from '@/foundation/readers';
import { shareOrTell } from '@/foundation/share-or-tell';
import { tellFailure } from '@/foundation/tell-failure';
import { showAlert } from '@/platform/alert';
import { writeClipboard } from '@/platform/clipboard';
import { share } from '@/platform/share';

import type { FileItem, LibraryItem } from './item';
import { knownToken } from './item-rules';

const PATHS: Record<LibraryItem['kind'], string> = { file: 'file', document: 'doc', page: 'visual' };

/** The address under which everyone can see an item. */
export const shareLinkOf = (kind: LibraryItem['kind'], token: string, origin = webOrigin): string =>
  `${origin.replace(/\/+$/, '')}/${PATHS[kind]}/${encodeURIComponent(token)}`;

/**
 * Uses an item's link, which may have to be made first. A new one must not reach the clipboard when nobody expects it any
 * more: then it is null.
 */
async function withLink(
  client: ConvexReactClient,
  item: LibraryItem,
  use: 'copy' | 'share',
  deed: (link: Promise<string | null>) => Promise<boolean>,
): Promise<boolean> {
  const known = knownToken(item);
  if (known !== null) return deed(Promise.resolve(shareLinkOf(item.kind, known)));
  const press = { name: `${use} link ${item.id}`, says: 'Making a link…' };
  return onePress(press, (isHere) =>
    deed(makeToken(client, item).then((token) => (isHere() ? shareLinkOf(item.kind, token) : null))),
  );
}

async function makeToken(client: ConvexReactClient, { kind, id }: LibraryItem): Promise<string> {
  if (kind === 'page') throw new Error('This page can’t be shared.');
  const token =
    kind === 'file'
      ? text(await client.mutation(libraryApi.shareStart, { fileId: id }))
      : text(record(await client.mutation(libraryApi.ensureDocumentShareId, { documentId: id }))?.shortId);
  if (token === undefined) throw new Error('server error');
  return token;
}

/** Puts an item's link on the clipboard. False when it isn't there: the person was told why, or has gone on. */
export async function copyLink(client: ConvexReactClient, item: LibraryItem): Promise<boolean> {
  const isNew = item.kind === 'file' && item.shareId === null;
  try {
    return await withLink(client, item, 'copy', async (link) => {
      const isWritten = writeClipboard(link);
      if ((await link) === null) return false;
      if (!(await isWritten)) throw new Error('server error');
      succeed();
      if (isNew) showAlert('Link copied', 'Anyone with the link can see this file.');
      return true;
    });
  } catch (error) {
    tellFailure('Couldn’t copy the link', error, IN_A_MOMENT);
    return false;
  }
}

export async function shareLink(client: ConvexReactClient, item: LibraryItem): Promise<void> {
  try {
    await withLink(client, item, 'share', async (made) => {
      const link = await made;
      if (link === null) return false;
      // It stays open for as long as the person likes.
      void shareOrTell(() => share({ message: link, title: item.name }), 'Couldn’t share the link');
      return true;
    });
  } catch (error) {
    tellFailure('Couldn’t make a link', error, IN_A_MOMENT);
  }
}

/** Closes a file to everyone else. */
export async function stopSharing(client: ConvexReactClient, item: LibraryItem): Promise<boolean> {
  if (item.kind !== 'file') return false;
  try {
    const press = { name: `stop sharing ${item.id}`, says: 'Closing the link…' };
    await onePress(press, () => client.mutation(libraryApi.shareStop, { fileId: item.id }));
  } catch (error) {
    tellFailure('Couldn’t stop sharing', error, IN_A_MOMENT);
    return false;
  }
  succeed();
  return true;
}

/** Shares a file's own address. */
export async function shareFile({ url, name }: FileItem): Promise<void> {
  if (url) await shareOrTell(() => share({ message: url, title: name }), 'Couldn’t share the file');
}
