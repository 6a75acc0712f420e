import { cancelAnimation, makeMutable, type SharedValue } from 'react-native-reanimated';

import { changesInPieces, type FileChange } from './file-change';
import { changeSections, type FileLayout } from './line-sections';

/** A file with its lines as the list draws them. */
export interface ReadChange {
  change: FileChange;
  layout: FileLayout;
  /** How far the lines are moved to the left: all sections of a file move together. */
  offset: SharedValue<number>;
}

export interface PatchReading {
  patch: string;
  changes: readonly ReadChange[];
}

/** In milliseconds: the app answers fingers after each slice. */
const SLICE = 5;

/** Reads a patch slice by slice and tells when it is complete. Gives the way to call it off. */
export function readPatch(patch: string, onRead: (reading: PatchReading) => void): () => void {
  const changes: ReadChange[] = [];
  const pieces = changesInPieces(patch);
  let timer: ReturnType<typeof setTimeout> | undefined;

  const readSlice = () => {
    const end = performance.now() + SLICE;
    do {
      const { done, value } = pieces.next();
      if (done) return onRead({ patch, changes });
      if (value) changes.push({ change: value, layout: changeSections(value), offset: makeMutable(0) });
    } while (performance.now() < end);
    timer = setTimeout(readSlice, 0);
  };
  timer = setTimeout(readSlice, 0);

  return () => {
    clearTimeout(timer);
    for (const { offset } of changes) cancelAnimation(offset);
  };
}

