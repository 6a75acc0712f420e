import type { Page } from './page';
import { parsePieces, type XmlElement } from './xml';
import type { Archive } from './zip';

/**
 * The tree of a member, built bit by bit. Nothing when there is no such member, or nothing in it. For a page, the start of a
 * very long one is enough.
 */
export function* memberTree(archive: Archive, path: string, page?: Page): Generator<void, XmlElement | undefined> {
  const pieces = archive.textPieces(path);
  return pieces && (yield* parsePieces(pieces, page && ((scan) => page.gather(scan))));
}
