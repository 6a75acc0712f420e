import type { Fragment, Node } from 'prosemirror-model';

import { definitionsOf } from '@/prose/lexer/lex-on';

import { createBook, documentOf, readChapter, type Book } from './read';
import { createWriter } from './write';

/** As much as is read before the page shows, and in one go after that. */
const FIRST = 3_000;
const MORE = 16_000;

export interface Manuscript {
  book: Book;
  /** The document as far as it has been read. */
  first: Node;
  hasMore: () => boolean;
  /** How much of the text has been read, from 0 to 1. */
  shareRead: () => number;
  /** How many letters haven't been. */
  left: () => number;
  /** Reads on and gives the next blocks. */
  readMore: () => Fragment;
  /** The whole text, with what hasn't been read yet. */
  write: (doc: Node) => string;
}

/**
 * A text on its way to the page and back. A long one is read piece by piece. Where blocks of a former text stay on the page,
 * its `book` goes on.
 */
export function createManuscript(source: string, { origins } = createBook()): Manuscript {
  // Lines end here as they do in the source.
  const lineEnd = source.includes('\r\n') ? '\r\n' : '\n';
  const text = source.replace(/\r\n?/g, '\n');
  const book: Book = { ...createBook(), origins, definitions: definitionsOf(text) };
  let read = 0;

  const next = (length: number) => {
    const chapter = readChapter(book, text, read, length);
    read = chapter.end;
    return chapter.blocks;
  };
  const first = documentOf(next(FIRST));
  const write = createWriter(book);
  return {
    book,
    first,
    hasMore: () => read < text.length,
    shareRead: () => read / text.length,
    left: () => text.length - read,
    readMore: () => next(MORE),
    write(doc) {
      const written = write(doc) + text.slice(read);
      return lineEnd === '\n' ? written : written.replaceAll('\n', lineEnd);
    },
  };
}
