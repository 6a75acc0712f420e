import { stayed } from '@/foundation/same-pieces';

/** Beyond so many pairs only what lies between things that say the same is matched: all would take too long. */
const MOST_PAIRS = 250_000;

export type Pair = [before: number, after: number];

interface Rows<Thing> {
  isSame: (one: Thing, other: Thing) => boolean;
  /** What it is worth to have the second go on in place of the first; nothing when they are no pair. */
  gain: (one: Thing, other: Thing) => number;
  say: (thing: Thing) => string;
}

/** Which things of one row go on in which of another, both in their order, so that the gains add up to the most. */
export function align<Thing>(before: readonly Thing[], after: readonly Thing[], rows: Rows<Thing>): Pair[] {
  const { isSame } = rows;
  // Most have not changed, so only what lies between the first change and the last is compared.
  const most = Math.min(before.length, after.length);
  let start = 0;
  while (start < most && isSame(before[start]!, after[start]!)) start += 1;
  let end = 0;
  while (end < most - start && isSame(before[before.length - 1 - end]!, after[after.length - 1 - end]!)) end += 1;
  const middle = match(before.slice(start, before.length - end), after.slice(start, after.length - end), rows);
  return [
    ...Array.from({ length: start }, (_, place): Pair => [place, place]),
    ...middle.map(([one, other]): Pair => [start + one, start + other]),
    ...Array.from({ length: end }, (_, place): Pair => [before.length - end + place, after.length - end + place]),
  ];
}

function matchBetween<Thing>(before: readonly Thing[], after: readonly Thing[], rows: Rows<Thing>): Pair[] {
  const pieceOf = (thing: Thing) => ({ text: rows.say(thing) });
  const same = stayed(before.map(pieceOf), after.map(pieceOf));
  let [start, newStart] = [0, 0];
  return same.length === 0
    ? []
    : [...same, null].flatMap((pair) => {
        const [end, newEnd] = pair ?? [before.length, after.length];
        const between = match(before.slice(start, end), after.slice(newStart, newEnd), rows).map(([one, other]): Pair => [start + one, newStart + other]);
        [start, newStart] = [end + 1, newEnd + 1];
        return pair ? [...between, [end, newEnd] as Pair] : between;
      });
}

function match<Thing>(before: readonly Thing[], after: readonly Thing[], rows: Rows<Thing>): Pair[] {
  if (before.length * after.length > MOST_PAIRS) return matchBetween(before, after, rows);
  const { gain } = rows;
  const gains = before.map((one) => Float64Array.from(after, (other) => gain(one, other)));
  /** What can still be had from each pair of places on. */
  const best = Array.from({ length: before.length + 1 }, () => new Float64Array(after.length + 1));
  const withPair = (one: number, other: number) => (gains[one]![other]! > 0 ? gains[one]![other]! + best[one + 1]![other + 1]! : -1);
  for (let one = before.length - 1; one >= 0; one--) {
    for (let other = after.length - 1; other >= 0; other--) {
      best[one]![other] = Math.max(withPair(one, other), best[one + 1]![other]!, best[one]![other + 1]!);
    }
  }
  const pairs: Pair[] = [];
  for (let one = 0, other = 0; one < before.length && other < after.length; ) {
    if (withPair(one, other) === best[one]![other]) pairs.push([one++, other++]);
    else if (best[one + 1]![other] === best[one]![other]) one += 1;
    else other += 1;
  }
  return pairs;
}
