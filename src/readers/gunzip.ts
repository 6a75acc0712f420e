import { Gunzip } from 'fflate';

import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

import { joined } from './inflate';

const SLICE = 4096;
const NOTHING = new Uint8Array(0);

interface Gunzipped {
  bytes: Uint8Array;
  /** There is more, or the rest is damaged. */
  clipped: boolean;
}

/** Unpacks as much as may be held. Damage only counts before the first output. */
export function* gunzipCapped(bytes: Uint8Array, most: number = LIMITS.inflatedBytes): Generator<void, Gunzipped> {
  const pieces: Uint8Array[] = [];
  let room = most;
  let clipped = false;
  const gunzip = new Gunzip((piece) => {
    clipped ||= piece.length > room;
    if (piece.length > 0) pieces.push(piece.subarray(0, room));
    room = Math.max(0, room - piece.length);
  });
  try {
    for (let start = 0; start < bytes.length && !clipped; start += SLICE) {
      gunzip.push(bytes.subarray(start, start + SLICE));
      yield;
    }
    // What came so far would be lost if the end were told with the last slice, and the file is cut there.
    if (!clipped) gunzip.push(NOTHING, true);
  } catch {
    if (pieces.length === 0) throw new FileProblem('damaged', "It couldn't be unpacked.");
    clipped = true;
  }
  return { bytes: joined(pieces), clipped };
}
