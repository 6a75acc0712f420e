/** What two lists of texts, such as the blocks of two documents, have in common. */

export interface Piece {
  text: string;
}

type Pair = readonly [from: number, to: number];

/** Which pieces have stayed, as pairs of their places. Those that stand only once in both lead the way. */
export function stayed(from: readonly Piece[], to: readonly Piece[], start = 0, toStart = 0, end = from.length, toEnd = to.length): Pair[] {
  const first: Pair[] = [];
  const last: Pair[] = [];
  while (start < end && toStart < toEnd && from[start]!.text === to[toStart]!.text) first.push([start++, toStart++]);
  while (start < end && toStart < toEnd && from[end - 1]!.text === to[toEnd - 1]!.text) last.push([--end, --toEnd]);
  const anchors = longestRise(singles(from, to, start, toStart, end, toEnd));
  let [place, toPlace] = [start, toStart];
  const between = anchors.flatMap(([at, toAt]) => {
    const pairs = [...stayed(from, to, place, toPlace, at, toAt), [at, toAt] as const];
    [place, toPlace] = [at + 1, toAt + 1];
    return pairs;
  });
  const rest = anchors.length > 0 ? stayed(from, to, place, toPlace, end, toEnd) : [];
  return [...first, ...between, ...rest, ...last.reverse()];
}

function singles(from: readonly Piece[], to: readonly Piece[], start: number, toStart: number, end: number, toEnd: number): Pair[] {
  const placesIn = (pieces: readonly Piece[], first: number, behind: number) => {
    const places = new Map<string, number>();
    for (let at = first; at < behind; at++) places.set(pieces[at]!.text, places.has(pieces[at]!.text) ? -1 : at);
    return places;
  };
  const theirs = placesIn(to, toStart, toEnd);
  return [...placesIn(from, start, end)].flatMap(([text, at]) => {
    const toAt = theirs.get(text) ?? -1;
    return at < 0 || toAt < 0 ? [] : [[at, toAt] as const];
  });
}

/** The most pairs that stand in one order on both sides. */
function longestRise(pairs: readonly Pair[]): Pair[] {
  type Step = { pair: Pair; before?: Step };
  /** By length, the rise of that length with the lowest end. */
  const rises: Step[] = [];
  for (const pair of pairs) {
    let [low, high] = [0, rises.length];
    while (low < high) {
      const middle = (low + high) >> 1;
      if (rises[middle]!.pair[1] < pair[1]) low = middle + 1;
      else high = middle;
    }
    rises[low] = { pair, before: rises[low - 1] };
  }
  const rise: Pair[] = [];
  for (let step = rises.at(-1); step; step = step.before) rise.push(step.pair);
  return rise.reverse();
}

/** A stretch of the former pieces, and what has taken its place. */
export interface Change<Kind extends Piece> {
  start: number;
  end: number;
  pieces: readonly Kind[];
}

/** What was changed, piece by piece where as many stand there as before. */
export function changes<Kind extends Piece>(over: readonly Kind[], now: readonly Kind[], pairs = stayed(over, now)): Change<Kind>[] {
  const found: Change<Kind>[] = [];
  let [start, nowStart] = [0, 0];
  for (const [end, nowEnd] of [...pairs, [over.length, now.length] as const]) {
    const pieces = now.slice(nowStart, nowEnd);
    if (pieces.length === end - start) pieces.forEach((piece, place) => found.push({ start: start + place, end: start + place + 1, pieces: [piece] }));
    else found.push({ start, end, pieces });
    [start, nowStart] = [end + 1, nowEnd + 1];
  }
  return found;
}

/** What stands in a stretch of the former pieces once these changes are made. */
export function changed<Kind extends Piece>(over: readonly Kind[], made: readonly Change<Kind>[], start = 0, end = over.length): readonly Kind[] {
  const pieces: Kind[] = [];
  for (const change of made) {
    pieces.push(...over.slice(start, change.start), ...change.pieces);
    start = change.end;
  }
  return [...pieces, ...over.slice(start, end)];
}

/**
 * What `writer` has changed and `mover` has moved is changed where it stands now: gives the former pieces and the mover's as if
 * it had been so before. `placed` puts a piece into the place of another one.
 */
export function followMoves<Kind extends Piece>(
  over: readonly Kind[],
  mover: readonly Kind[],
  writer: readonly Kind[],
  placed: (piece: Kind, before: Kind, isFirst: boolean) => Kind,
): [over: readonly Kind[], mover: readonly Kind[]] {
  const left = new Set(stayed(over, mover).map(([at]) => at));
  const moved = new Map(singles(over, mover, 0, 0, over.length, mover.length).filter(([at]) => !left.has(at)));
  if (moved.size === 0) return [over, mover];
  const made = changes(over, writer).filter(({ start, end, pieces }) => moved.has(start) && end === start + 1 && pieces.length > 0);
  const put = (pieces: readonly Kind[], places: Map<number, readonly Kind[]>) =>
    pieces.flatMap((before, at) => places.get(at)?.map((piece, place) => placed(piece, before, place === 0)) ?? [before]);
  return [
    put(over, new Map(made.map(({ start, pieces }) => [start, pieces]))),
    put(mover, new Map(made.map(({ start, pieces }) => [moved.get(start)!, pieces]))),
  ];
}
