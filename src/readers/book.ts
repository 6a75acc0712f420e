import { attempt } from '@/foundation/attempt';
import { FileProblem, problemCodeOf } from '@/foundation/file-kinds/limits';
import type { Shift } from '@/foundation/raised-signs';

import { heading } from './block-markdown';
import type { PageContent } from './contents';
import { emphasized, escapeText, paragraphs } from './inline-markdown';
import { markupBlocks, type PictureResolver } from './markup-blocks';
import { markupText } from './markup-text';
import { memberPicture } from './member-picture';
import { memberTree } from './member-tree';
import { Page } from './page';
import { readInTime } from './read-in-time';
import { noteShifts } from './style-shifts';
import { findAll, localChildren, parsePieces, textOf, type XmlElement } from './xml';
import { openZip, type Archive } from './zip';
import { resolveZipPath } from './zip-path';

function unescaped(address: string): string {
  try {
    return decodeURIComponent(address);
  } catch {
    return address;
  }
}

interface Item {
  path: string;
  type: string;
}

function manifestOf(root: XmlElement, from: string): Map<string, Item> {
  const items = new Map<string, Item>();
  for (const { attributes } of localChildren(root, 'manifest').flatMap((manifest) => localChildren(manifest, 'item'))) {
    const id = attributes.get('id');
    const href = attributes.get('href');
    if (id && href) items.set(id, { path: resolveZipPath(from, unescaped(href)), type: attributes.get('media-type') ?? '' });
  }
  return items;
}

function addTitle(page: Page, root: XmlElement) {
  const [metadata] = localChildren(root, 'metadata');
  const wordsOf = (name: string) => {
    const element = metadata && localChildren(metadata, name)[0];
    return element ? escapeText(textOf(element).replace(/\s+/g, ' ').trim()) : '';
  };
  const title = wordsOf('title');
  if (title) page.add(heading(1, title));
  page.add(emphasized(wordsOf('creator'), '*'));
}

/** Characters of markup, in a chapter and in all of them. They fill a page many times over, unless somebody means harm. */
const MOST_MARKUP = 8_388_608;
const MOST_STYLES = 524_288;

interface Book {
  archive: Archive;
  page: Page;
  /** Characters of markup that were read. */
  read: number;
  hasChapter: boolean;
  /** By the names of classes. */
  shifts: Map<string, Shift>;
}

const picturesOf =
  ({ page, archive }: Book, chapter: string): PictureResolver =>
  (address, alt) =>
    address === '' || /^[a-z][a-z\d+.-]*:/i.test(address)
      ? ''
      : memberPicture(page, archive, resolveZipPath(chapter, unescaped(address.replace(/#.*$/s, ''))), alt);

function* chapterPieces(book: Book, path: string): Generator<string, void> {
  for (const piece of book.archive.textPieces(path, MOST_MARKUP) ?? []) {
    book.read += piece.length;
    yield piece;
  }
}

function* chapterBlocks(book: Book, path: string): Generator<void, Iterable<string>> {
  try {
    const root = yield* parsePieces(chapterPieces(book, path));
    const body = localChildren(root, 'body')[0] ?? findAll(root, 'body')[0];
    return body ? markupBlocks(body, { picture: picturesOf(book, path), shifts: book.shifts }) : [];
  } catch (failure) {
    if (problemCodeOf(failure) === 'too-large') throw failure;
    return paragraphs(yield* markupText(book.archive.text(path, MOST_MARKUP) ?? '')).split('\n\n');
  }
}

function* addChapter(book: Book, path: string): Generator<void, void> {
  const { page } = book;
  let isBegun = false;
  for (const block of yield* chapterBlocks(book, path)) {
    if (block && !isBegun) {
      if (book.hasChapter) page.add('---');
      isBegun = true;
    }
    page.add(block);
    if (page.clipped) break;
    yield;
  }
  book.hasChapter ||= isBegun;
}

function* addChapters(book: Book, root: XmlElement, path: string): Generator<void, void> {
  const { page } = book;
  const items = manifestOf(root, path);
  for (const { path: sheet, type } of items.values()) {
    if (type !== 'text/css' || book.read > MOST_MARKUP) continue;
    const styles = attempt(() => book.archive.text(sheet, MOST_STYLES)) ?? '';
    book.read += styles.length;
    noteShifts(styles, book.shifts);
    yield;
  }
  for (const { attributes } of localChildren(root, 'spine').slice(0, 1).flatMap((spine) => localChildren(spine, 'itemref'))) {
    if (book.read > MOST_MARKUP) page.clipped = true;
    if (page.clipped) return;
    const item = items.get(attributes.get('idref') ?? '');
    if (item && /html|xml/.test(item.type)) yield* addChapter(book, item.path);
  }
}

function* bookPage(bytes: Uint8Array): Generator<void, PageContent> {
  const archive = openZip(bytes);
  const isLocked = archive.has('META-INF/encryption.xml') && archive.has('META-INF/rights.xml');
  if (isLocked || archive.has('META-INF/license.lcpl')) throw new FileProblem('encrypted', 'The book is copy-protected.');
  const container = yield* memberTree(archive, 'META-INF/container.xml');
  if (!container) throw new FileProblem('damaged', 'Not an EPUB book.');
  const path = findAll(container, 'rootfile')
    .map(({ attributes }) => attributes.get('full-path'))
    .find(Boolean);
  if (!path) throw new FileProblem('damaged', "The book doesn't say where it starts.");
  const root = archive.text(path) ? yield* memberTree(archive, path) : undefined;
  if (!root) throw new FileProblem('damaged', "The book's contents are missing.");

  const book: Book = { archive, page: new Page(), read: 0, hasChapter: false, shifts: new Map() };
  const { page } = book;
  addTitle(page, root);
  yield* page.gather(addChapters(book, root, path));
  if (!book.hasChapter) throw new FileProblem(page.clipped ? 'too-large' : 'empty');
  return page.content();
}

export const readBook = (bytes: Uint8Array): Promise<PageContent> => readInTime(bookPage(bytes));
