/*
 * Reads the library: files, documents and pages, each as a list in pages, and all three together
 * in a search. Rows are first narrowed to the view and folder, then cut by `pageOf`, and last
 * turned into items, so that a page's length counts matching rows. Items of all kinds share the
 * fields of `common`. Documents and pages pass through `isSaved` before anything else.
 */
import { v } from 'convex/values';

import { backstage, query, type QueryContext } from '../../backend/functions';
import type { Reader } from '../../backend/tables';
import { documents, pages } from '../../chat/artifacts';
import { libraryFiles, libraryFoldersOf, type LibraryFile } from '../../chat/library';
import { fillLibrary, seedFiles } from '../../chat/library-demo';
import { threads } from '../../chat/rows';
import { isIndexed } from './indexing';

type Listed = { id: string; createdAt: number };

const scoped = {
  view: v.string(),
  folderId: v.optional(v.string()),
  paginationOpts: v.object({ numItems: v.number(), cursor: v.union(v.null(), v.string()), id: v.optional(v.number()) }),
};

type Scope = { view: string; folderId?: string };

/** The place right after a row, in a list whose newest stand first. */
const placeOf = ({ createdAt, id }: Listed) => `${createdAt}:${id}`;

/**
 * Whether a row stands below a place: it is older, or equally old with a greater id. For the place
 * "100:b", a row of 99 is beyond and so is 100 with id c, but 100 with id b is not. This has to
 * agree with the sorting in `pageOf`, or rows would be skipped or shown twice.
 */
function isBeyond({ createdAt, id }: Listed, place: string): boolean {
  // The first colon is the border, so an id may have colons of its own.
  const colon = place.indexOf(':');
  const at = Number(place.slice(0, colon));
  return createdAt < at || (createdAt === at && id > place.slice(colon + 1));
}

/**
 * A cursor without a place: nothing comes after it.
 */
const END = 'end';

/** A page keeps the end that it had at first, whatever comes or goes in it: else everything below would move. */
function pageOf<R extends Listed>(rows: R[], { numItems, cursor }: { numItems: number; cursor: string | null }, { journal }: QueryContext) {
  // Sorts in place, which is fine as the callers pass a freshly filtered array. The id settles
  // ties, so the order is the same on each run.
  const sorted = rows.sort((a, b) => b.createdAt - a.createdAt || (a.id < b.id ? -1 : 1));
  const rest = cursor === null ? sorted : cursor === END ? [] : sorted.filter((row) => isBeyond(row, cursor));
  const last = rest[numItems - 1];
  // Set on the first run and kept on later ones. With five rows and two to a page, the ends are
  // after the second row, after the fourth, and END. Exactly as many rows as fit also give END, so
  // no empty page follows.
  journal.end ??= last && rest.length > numItems ? placeOf(last) : END;
  const { end } = journal;
  // Cut by the place and not by number, so a page can grow or shrink. One that ends at END takes
  // in whatever is added below.
  return { page: end === END ? rest : rest.filter((row) => !isBeyond(row, end)), isDone: end === END, continueCursor: end };
}

/**
 * Without a folder id, rows of every folder pass.
 */
const inScope = ({ view, folderId }: Scope) => (row: { folderId?: string; favorite?: boolean }) =>
  (folderId === undefined || row.folderId === folderId) && (view !== 'favorites' || row.favorite === true);

const KINDS = ['image', 'video', 'audio'];
/**
 * "image/png" is an image, while "application/pdf" is none of the three and so a file.
 */
const kindOf = ({ type }: LibraryFile) => KINDS.find((kind) => type.startsWith(`${kind}/`)) ?? 'file';

/**
 * Under "documents" come files that are neither picture, video nor audio. Other views, such as
 * "all", take every kind.
 */
const fits = (view: string, file: LibraryFile) => (view === 'images' ? kindOf(file) === 'image' : view !== 'documents' || kindOf(file) === 'file');

type Placed = Listed & { updatedAt?: number; threadId?: string; folderId?: string; favorite?: boolean };

const common = ({ id, createdAt, updatedAt, threadId, folderId, favorite }: Placed) => ({
  ...{ id, createdAt, updatedAt: updatedAt ?? createdAt },
  ...{ threadId: threadId ?? null, folderId: folderId ?? null, favorite: favorite ?? false },
});

const fileItem = ({ files }: QueryContext, file: LibraryFile) => {
  const { name, type, size, width, height, storageId, thumbId, thumbFailed = false, shareId = null } = file;
  return {
    ...common(file),
    ...{ kind: 'file', name, type, size, width, height, storageId, thumbFailed, shareId, fileKind: kindOf(file) },
    url: files.url(storageId),
    thumbUrl: thumbId ? files.url(thumbId) : null,
  };
};

type Document = ReturnType<typeof allDocuments>[number];
type Page = ReturnType<typeof allPages>[number];

/** What is made in a temporary chat is in no list either. */
const isSaved = (db: Reader) => ({ threadId }: { threadId?: string }) => !threadId || !db.get(threads, threadId)?.incognito;
/**
 * A document whose thread is no longer there counts as saved.
 */
const allDocuments = (db: Reader) => db.find(documents).filter(isSaved(db));
const allPages = (db: Reader) => db.find(pages).filter(isSaved(db));

const documentItem = (row: Document) => {
  const { title, format, language = null, fileName = null, shortId } = row;
  return { ...common(row), kind: 'document', name: title || 'Untitled document', format, language, fileName, shortId: shortId || null };
};

const pageItem = ({ files }: QueryContext, row: Page) => {
  const { title, runtime = 'html', shortId, thumbs } = row;
  return {
    ...common(row),
    ...{ kind: 'page', name: title || 'Page', runtime, shortId: shortId || null },
    thumbUrl: thumbs ? { light: files.url(thumbs.light), dark: files.url(thumbs.dark) } : null,
  };
};

export const files = query(scoped, (ctx, { paginationOpts, ...scope }) => {
  const rows = ctx.db.find(libraryFiles).filter((file) => inScope(scope)(file) && fits(scope.view, file));
  const { page, ...rest } = pageOf(rows, paginationOpts, ctx);
  return { ...rest, page: page.map((file) => fileItem(ctx, file)) };
});

const documentsInScope = query(scoped, (ctx, { paginationOpts, ...scope }) => {
  const { page, ...rest } = pageOf(allDocuments(ctx.db).filter(inScope(scope)), paginationOpts, ctx);
  return { ...rest, page: page.map(documentItem) };
});

const pagesInScope = query(scoped, (ctx, { paginationOpts, ...scope }) => {
  const { page, ...rest } = pageOf(allPages(ctx.db).filter(inScope(scope)), paginationOpts, ctx);
  return { ...rest, page: page.map((row) => pageItem(ctx, row)) };
});

/**
 * Exported under the names that callers use, which in here already belong to the imported tables.
 */
export { documentsInScope as documents, pagesInScope as pages };

export const folders = query({}, ({ db }) => libraryFoldersOf(db));

/**
 * Documents and pages are turned into items before the filter, so an untitled one is found by the
 * name it is shown under. An empty text finds everything.
 */
export const search = query({ text: v.string() }, (ctx, { text }) => {
  const wanted = text.trim().toLowerCase();
  const isWanted = ({ name }: { name: string }) => name.toLowerCase().includes(wanted);
  return {
    files: ctx.db.find(libraryFiles).filter(isWanted).map((file) => fileItem(ctx, file)),
    documents: allDocuments(ctx.db).map(documentItem).filter(isWanted),
    pages: allPages(ctx.db).map((row) => pageItem(ctx, row)).filter(isWanted),
  };
});

const PEEK_LENGTH = 2048;

/** The head of a document. */
export const peek = query({ documentId: v.string() }, ({ db }, { documentId }) => {
  const document = db.get(documents, documentId);
  return document ? { format: document.format, text: document.content.slice(0, PEEK_LENGTH), language: document.language ?? null } : null;
});

/**
 * Files that share a stored blob count once: two rows on the same 10 bytes and one on another 5
 * make 15.
 */
export const usage = query({}, ({ db }) => ({
  bytes: [...new Map(db.find(libraryFiles).map(({ storageId, size }) => [storageId, size])).values()].reduce((sum, size) => sum + size, 0),
  indexed: isIndexed(db),
}));

/** Adds what the demo account's library begins with. */
export const demo = backstage({}, fillLibrary);

/** Adds so many small files of code, the newest first. */
export const seed = backstage({ count: v.number() }, (ctx, { count }) => seedFiles(ctx, count));
