import type { ConvexReactClient } from 'convex/react';

import { libraryApi } from '@/attachments/library-api';
import { webOrigin } from '@/foundation/build-settings';
import { succeed } from '@/foundation/haptics';
import { record, text } from '@/foundation/readers';
import { shareOrTell } from '@/foundation/share-or-tell';
import { showAlert } from '@/platform/alert';
import { writeClipboard } from '@/platform/clipboard';
import { share } from '@/platform/share';

import type { FileItem, LibraryItem } from './item';
import { knownToken } from './item-rules';
import { tellFailure } from './tell-failure';

const PATHS: Record<LibraryItem['kind'], string> = { file: 'file', document: 'doc', page: 'visual' };

/** The address under which everyone can see an item. */
export const shareLinkOf = (kind: LibraryItem['kind'], token: string, origin = webOrigin): string =>
  `${origin.replace(/\/+$/, '')}/${PATHS[kind]}/${encodeURIComponent(token)}`;

async function linkOf(client: ConvexReactClient, item: LibraryItem): Promise<string> {
  return shareLinkOf(item.kind, knownToken(item) ?? (await makeToken(client, item)));
}

/**
 * Calls would wait for a connection. A link must not reach the clipboard when nobody expects it any more, nor may somebody
 * believe that a file is closed which isn't.
 */
function needConnection(client: ConvexReactClient): void {
  if (!client.connectionState().isWebSocketConnected) throw new Error('Connection lost');
}

async function makeToken(client: ConvexReactClient, { kind, id }: LibraryItem): Promise<string> {
  if (kind === 'page') throw new Error('This page can’t be shared.');
  needConnection(client);
  const token =
    kind === 'file'
      ? text(await client.mutation(libraryApi.shareStart, { fileId: id }))
      : text(record(await client.mutation(libraryApi.ensureDocumentShareId, { documentId: id }))?.shortId);
  if (token === undefined) throw new Error('server error');
  return token;
}

/** Puts an item's link on the clipboard. False when that failed, which the person has then been told. */
export async function copyLink(client: ConvexReactClient, item: LibraryItem): Promise<boolean> {
  const isNew = item.kind === 'file' && item.shareId === null;
  try {
    if (!(await writeClipboard(await linkOf(client, item)))) throw new Error('server error');
  } catch (error) {
    tellFailure('Couldn’t copy the link', error);
    return false;
  }
  succeed();
  if (isNew) showAlert('Link copied', 'Anyone with the link can see this file.');
  return true;
}

export async function shareLink(client: ConvexReactClient, item: LibraryItem): Promise<void> {
  let link: string;
  try {
    link = await linkOf(client, item);
  } catch (error) {
    tellFailure('Couldn’t make a link', error);
    return;
  }
  await shareOrTell(() => share({ message: link, title: item.name }), 'Couldn’t share the link');
}

/** Closes a file to everyone else. */
export async function stopSharing(client: ConvexReactClient, item: LibraryItem): Promise<boolean> {
  if (item.kind !== 'file') return false;
  try {
    needConnection(client);
    await client.mutation(libraryApi.shareStop, { fileId: item.id });
  } catch (error) {
    tellFailure('Couldn’t stop sharing', error);
    return false;
  }
  succeed();
  return true;
}

/** Shares a file's own address. */
export async function shareFile({ url, name }: FileItem): Promise<void> {
  if (url) await shareOrTell(() => share({ message: url, title: name }), 'Couldn’t share the file');
}
