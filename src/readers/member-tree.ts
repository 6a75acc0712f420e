import { parsePieces, type XmlElement } from './xml';
import type { Archive } from './zip';

/** The tree of a member, built bit by bit. Nothing when there is no such member, or nothing in it. */
export function* memberTree(archive: Archive, path: string): Generator<void, XmlElement | undefined> {
  const pieces = archive.textPieces(path);
  return pieces && (yield* parsePieces(pieces));
}
