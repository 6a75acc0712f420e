/*
 * Gives library files a share id, takes it away again, and turns share tokens into something to
 * show. Starting and stopping both write through `organize`, while `open` searches the table that
 * belongs to the token's kind and answers null when no row matches.
 */
import { v } from 'convex/values';

import { backstage, mutation } from '../../backend/functions';
import { newId } from '../../backend/tables';
import { documents, pages } from '../../chat/artifacts';
import { libraryFiles, organize } from '../../chat/library';
import { messages, threads } from '../../chat/rows';

const fileId = v.string();

export const start = mutation({ fileId }, ({ db }, args) => {
  // A file that is already shared keeps its id, so links handed out earlier go on working. After
  // `stop` the id is gone and the next call makes a new one.
  const shareId = db.get(libraryFiles, args.fileId)?.shareId ?? newId().slice(0, 12);
  organize(db, 'file', args.fileId, { shareId });
  return shareId;
});

export const stop = mutation({ fileId }, ({ db }, args) => organize(db, 'file', args.fileId, { shareId: undefined }));

/** What a share link of this account leads to: a file's address, a page, or words. Null when there is none. */
export const open = backstage({ kind: v.string(), token: v.string() }, ({ db, files }, { kind, token }) => {
  if (kind === 'file') {
    const file = db.find(libraryFiles, { shareId: token })[0];
    return file ? { url: `${files.url(file.storageId)}/${encodeURIComponent(file.name)}` } : null;
  }
  if (kind === 'share') {
    const thread = db.find(threads, { shareId: token })[0];
    if (!thread) return null;
    const said = db.find(messages, { threadId: thread.id }).filter(({ auto }) => !auto);
    return { title: thread.title, words: said.map(({ role, content }) => (role === 'user' ? `— ${content}` : content)).join('\n\n') };
  }
  if (kind === 'visual') {
    const page = db.find(pages, { shortId: token })[0];
    // Components are not run here: their source has to do.
    if (page && page.runtime !== 'react') return { page: page.content };
    // A `react` page ends here with its source as words, as does a missing page with null.
    return page ? { title: page.title, words: page.content } : null;
  }
  // Any other kind lands here, so an unknown one is looked up as a document.
  const document = db.find(documents, { shortId: token })[0];
  return document ? { title: document.title, words: document.content } : null;
});
