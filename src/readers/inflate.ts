import { Inflate } from 'fflate';

import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

/** What may still be unpacked, in bytes, of all that one archive holds. */
export interface InflateBudget {
  left: number;
}

export const inflateBudget = (left: number = LIMITS.inflatedBytes): InflateBudget => ({ left });

/** A slice can grow a thousandfold, and nothing else happens meanwhile. */
const SLICE = 4096;

/**
 * Unpacks bit by bit and stops as soon as there is more than it may be, whatever the archive said. A failed unpacking costs
 * nothing of the budget.
 */
export function* inflatePieces(
  data: Uint8Array,
  most: number = LIMITS.entryBytes,
  budget = inflateBudget(),
): Generator<Uint8Array, void> {
  let pieces: Uint8Array[] = [];
  const inflate = new Inflate((piece) => pieces.push(piece));
  let total = 0;
  const refuse = (problem: FileProblem) => {
    budget.left += total;
    return problem;
  };
  for (let start = 0; start === 0 || start < data.length; start += SLICE) {
    try {
      inflate.push(data.subarray(start, start + SLICE), start + SLICE >= data.length);
    } catch {
      throw refuse(new FileProblem('damaged', "It couldn't be unpacked."));
    }
    for (const piece of pieces) {
      if (total + piece.length > most || piece.length > budget.left) {
        throw refuse(new FileProblem('too-large', 'It unpacks to more than a preview holds.'));
      }
      total += piece.length;
      budget.left -= piece.length;
      if (piece.length > 0) yield piece;
    }
    pieces = [];
  }
}

export const inflateCapped = (data: Uint8Array, most?: number, budget?: InflateBudget) =>
  joined([...inflatePieces(data, most, budget)]);

export function joined(pieces: readonly Uint8Array[]): Uint8Array {
  if (pieces.length === 1) return pieces[0]!;
  const whole = new Uint8Array(pieces.reduce((total, { length }) => total + length, 0));
  let at = 0;
  for (const piece of pieces) {
    whole.set(piece, at);
    at += piece.length;
  }
  return whole;
}
