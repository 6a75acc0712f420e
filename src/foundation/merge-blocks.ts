/** Two people have changed one Markdown text: gives one with the changes of both, block by block, and word by word within one. */

interface Piece {
  text: string;
}

interface Block extends Piece {
  kind: 'text' | 'heading' | 'item' | 'code';
  /** The blank lines before it, and after what kind of block they stood. */
  gap: string;
  after: Block['kind'] | null;
}

type Blocks = readonly Block[];

export interface Merged {
  text: string;
  /** Where both changed the same block, as each of them has it. */
  clashes: readonly { mine: string; theirs: string }[];
  /** Their text with those blocks as they were. Whoever writes on from the outcome has made it over this. */
  ground: string;
}

const FENCE = /^\s*(`{3,}(?=[^`]*$)|~{3,})/;
const ITEM = /^\s*([-*+]|\d{1,9}[.)])(\s|$)/;
const HEADING = /^ {0,3}#{1,6}(\s|$)/;

/** Paragraphs, headings, list items, tables, and code with all of its lines. Blanks at the end of one count as room behind it. */
function blocksOf(text: string): Block[] {
  const blocks: Block[] = [];
  /** Where the last block ends, and whether another line of words belongs to it. */
  let end = 0;
  let isOpen = false;
  /** What ends the code that was begun. */
  let fence = '';
  let at = 0;
  for (const line of text.split('\n')) {
    const lineEnd = at + line.trimEnd().length;
    const last = blocks.at(-1);
    const mark = FENCE.exec(line)?.[1] ?? '';
    if (line.trim() === '') isOpen = false;
    else if (last && fence) {
      last.text += text.slice(end, lineEnd);
      end = lineEnd;
      if (mark.startsWith(fence) && line.trim() === mark) fence = '';
    } else {
      const kind = mark ? 'code' : ITEM.test(line) ? 'item' : HEADING.test(line) ? 'heading' : 'text';
      if (last && isOpen && kind === 'text') last.text += text.slice(end, lineEnd);
      else blocks.push({ text: text.slice(at, lineEnd), kind, gap: text.slice(end, at), after: last?.kind ?? null });
      end = lineEnd;
      isOpen = kind === 'text' || kind === 'item';
      fence = mark;
    }
    at += line.length + 1;
  }
  return blocks;
}

const endOf = (text: string) => /\s*$/.exec(text)![0];

/** Keeps the room between blocks as it was, unless another neighbour would take the block for a part of itself. */
function written(blocks: Blocks, end: string): string {
  const parts = blocks.map(({ text, gap, after }, place) => {
    const before = blocks[place - 1]?.kind ?? null;
    if (before === after) return gap + text;
    return before === null ? text : (/\n\s*\n/.test(gap) ? gap : '\n\n') + text;
  });
  return parts.join('') + end;
}

/** Whether all of its blocks stand in the other, in this order. */
function isWithin(part: Blocks, whole: Blocks): boolean {
  let found = 0;
  for (const { text } of whole) if (text === part[found]?.text) found += 1;
  return found === part.length;
}

type Pair = readonly [from: number, to: number];

/** Which blocks have stayed, as pairs of their places. Blocks that stand only once in both lead the way. */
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
  const placesIn = (blocks: readonly Piece[], first: number, behind: number) => {
    const places = new Map<string, number>();
    for (let at = first; at < behind; at++) places.set(blocks[at]!.text, places.has(blocks[at]!.text) ? -1 : at);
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

interface Change<Kind extends Piece = Block> {
  start: number;
  end: number;
  blocks: readonly Kind[];
}

/** What was changed, block by block where as many stand there as before. */
function changes<Kind extends Piece>(over: readonly Kind[], now: readonly Kind[], pairs: readonly Pair[]): Change<Kind>[] {
  const found: Change<Kind>[] = [];
  let [start, nowStart] = [0, 0];
  for (const [end, nowEnd] of [...pairs, [over.length, now.length] as const]) {
    const blocks = now.slice(nowStart, nowEnd);
    if (blocks.length === end - start) blocks.forEach((block, place) => found.push({ start: start + place, end: start + place + 1, blocks: [block] }));
    else found.push({ start, end, blocks });
    [start, nowStart] = [end + 1, nowEnd + 1];
  }
  return found;
}

const meet = (one: Change, start: number, end: number) =>
  (one.start === start && one.end === end) || (one.start < end && start < one.end);

/** Without what was added beside a block that the others have changed, where they have added the same. */
const withoutDoubles = (made: readonly Change[], others: readonly Change[]) =>
  made.filter(({ start, end, blocks }) => {
    const isSame = (part: Blocks) => part.length === blocks.length && isWithin(part, blocks);
    const hasAdded = (each: Change) =>
      each.start < each.end && ((each.start === end && isSame(each.blocks.slice(0, blocks.length))) || (each.end === start && isSame(each.blocks.slice(-blocks.length))));
    return start < end || !others.some(hasAdded);
  });

/** What one of them has in a stretch of the former text. */
function standing<Kind extends Piece>(over: readonly Kind[], made: readonly Change<Kind>[], start: number, end: number): readonly Kind[] {
  const blocks: Kind[] = [];
  for (const change of made) {
    blocks.push(...over.slice(start, change.start), ...change.blocks);
    start = change.end;
  }
  return [...blocks, ...over.slice(start, end)];
}

const textOf = (pieces: readonly Piece[]) => pieces.map(({ text }) => text).join('');

/** The changes of both, unless some lie side by side. */
function joined(over: readonly Piece[], one: readonly Piece[], other: readonly Piece[]): string | null {
  const others = changes(over, other, stayed(over, other));
  const own = changes(over, one, stayed(over, one)).filter(
    ({ start, end, blocks }) => !others.some((each) => each.start === start && each.end === end && textOf(each.blocks) === textOf(blocks)),
  );
  if (own.some(({ start, end }) => others.some((each) => start <= each.end && each.start <= end))) return null;
  const all = [...own, ...others].sort((first, second) => first.start - second.start);
  return textOf(standing(over, all, 0, over.length));
}

/** Blocks that both have changed, each in other words of them, or other lines of code. */
function joinWords(over: Blocks, mine: Blocks, theirs: Blocks): Blocks | null {
  const piece = over.some(({ kind }) => kind === 'code') ? /\n?.+|\n/g : /\s*\S+/g;
  const piecesOf = (text: string): Piece[] => (text.match(piece) ?? []).map((each) => ({ text: each }));
  // Each piece brings the room before it, also the first one, which may come to stand elsewhere.
  const [old, own, other] = [over, mine, theirs].map((blocks) => piecesOf(`\n\n${written(blocks, '')}`)) as [Piece[], Piece[], Piece[]];
  const [first, ...rest] = blocksOf(joined(old, own, other) ?? '');
  return first ? [{ ...first, gap: theirs[0]!.gap, after: theirs[0]!.after }, ...rest] : null;
}

function newBlocks(over: string, text: string): Blocks {
  const old = new Set(blocksOf(over).map((block) => block.text));
  return blocksOf(text).filter((block) => !old.has(block.text));
}

/** The blocks that were written or changed since. */
export const newsOf = (over: string, text: string): string => written(newBlocks(over, text), '').trim();

/** Whether a text has every block that another one has brought, or has taken out, and so was made with that in sight. */
export function hasNews(over: string, other: string, text: string): boolean {
  if (other === text) return true;
  const news = newBlocks(over, other);
  if (news.length > 0) return isWithin(news, blocksOf(text));
  const left = new Set(blocksOf(text).map((block) => block.text));
  return newBlocks(other, over).every((block) => !left.has(block.text));
}

export type Choose = (mine: Blocks, theirs: Blocks) => Blocks;

/** What stands where both have changed the same block. */
export const myBlocks: Choose = (mine) => mine;
export const theirBlocks: Choose = (_, theirs) => theirs;
export const bothBlocks: Choose = (mine, theirs) => [...theirs, ...mine];

const withoutRoom = (text: string) => text.trim().replace(/\n\s*\n/g, '\n\n');

/** Whether two texts differ in nothing but the room between their blocks. */
export const saysSame = (one: string, other: string): boolean => withoutRoom(one) === withoutRoom(other);

/**
 * `over` is the text that both have changed. What only one of them has changed, added or deleted is so in the outcome, but
 * nothing goes that the other has written on.
 */
export function mergeBlocks(over: string, mine: string, theirs: string, choose = myBlocks): Merged {
  if (mine === theirs || theirs === over) return { text: mine, clashes: [], ground: theirs };
  if (mine === over) return { text: theirs, clashes: [], ground: theirs };
  const { isJoint, ...merged } = merge(over, mine, theirs, choose, true);
  // Whoever looks again must find their own words there, and not put them there twice.
  const isFound = (text: string) => saysSame(merge(over, text, merged.text, bothBlocks, true).text, merged.text);
  return isJoint && !(isFound(mine) && isFound(theirs)) ? merge(over, mine, theirs, choose, false) : merged;
}

function merge(over: string, mine: string, theirs: string, choose: Choose, mayJoin: boolean): Merged & { isJoint: boolean } {
  const [old, own, other] = [blocksOf(over), blocksOf(mine), blocksOf(theirs)];
  const [ownPairs, otherPairs] = [stayed(old, own), stayed(old, other)];
  const [ownPlaces, otherPlaces] = [new Map(ownPairs), new Map(otherPairs)];
  const [ownMade, otherMade] = [changes(old, own, ownPairs), changes(old, other, otherPairs)];
  const [ownChanges, otherChanges] = [withoutDoubles(ownMade, otherMade), withoutDoubles(otherMade, ownMade)];

  const outcome: Block[] = [];
  const ground: Block[] = [];
  const clashes: { mine: string; theirs: string }[] = [];
  let isJoint = false;
  const asTheirs = (start: number, end: number) => old.slice(start, end).map((block, place) => other[otherPlaces.get(start + place) ?? -1] ?? block);
  const settle = (before: Blocks, ours: Blocks, others: Blocks) => {
    let [first, last] = [0, 0];
    const most = Math.min(ours.length, others.length);
    while (first < most && ours[first]!.text === others[first]!.text) first += 1;
    while (last < most - first && ours.at(-1 - last)!.text === others.at(-1 - last)!.text) last += 1;
    const [one, two] = [ours.slice(first, ours.length - last), others.slice(first, others.length - last)];
    const put = (...blocks: Blocks) => void outcome.push(...others.slice(0, first), ...blocks, ...others.slice(others.length - last));
    ground.push(...others);
    if (isWithin(one, before) || isWithin(one, two)) return put(...two);
    if (isWithin(two, before) || isWithin(two, one)) return put(...one);
    if (before.length === 0) return put(...two, ...one);
    const joint = mayJoin ? joinWords(before, ours, others) : null;
    isJoint ||= joint !== null;
    if (joint) return void outcome.push(...joint);
    clashes.push({ mine: written(one, ''), theirs: written(two, '') });
    ground.splice(-others.length, others.length, ...before);
    put(...choose(one, two));
  };

  for (let at = 0; at <= old.length; ) {
    const next = [ownChanges[0], otherChanges[0]].filter((change) => change?.start === at) as Change[];
    // What was added before a block comes before what that block has become.
    const first = next.sort((one, two) => one.end - two.end)[0];
    if (!first) {
      const block = old[at];
      if (!block) break;
      // The room before a block is taken from whoever has changed it.
      const [ours, others] = [own[ownPlaces.get(at) ?? -1], other[otherPlaces.get(at) ?? -1]];
      outcome.push((ours && ours.gap !== block.gap ? ours : others) ?? block);
      ground.push(others ?? block);
      at += 1;
      continue;
    }
    let end = first.end;
    const [ours, others]: [Change[], Change[]] = [[], []];
    for (let isWider = true; isWider; ) {
      isWider = false;
      for (const [waiting, taken] of [[ownChanges, ours], [otherChanges, others]] as const) {
        while (waiting[0] && meet(waiting[0], at, end)) {
          taken.push(waiting.shift()!);
          end = Math.max(end, taken.at(-1)!.end);
          isWider = true;
        }
      }
    }
    const before = old.slice(at, end);
    const [mineHere, theirsHere] = [standing(old, ours, at, end), others.length > 0 ? standing(old, others, at, end) : asTheirs(at, end)];
    if (ours.length > 0 && others.length > 0) settle(before, mineHere, theirsHere);
    else {
      outcome.push(...(ours.length > 0 ? mineHere : theirsHere));
      ground.push(...theirsHere);
    }
    at = end;
  }
  const [oldEnd, ownEnd] = [endOf(over), endOf(mine)];
  return { text: written(outcome, ownEnd === oldEnd ? endOf(theirs) : ownEnd), clashes, ground: clashes.length > 0 ? written(ground, endOf(theirs)) : theirs, isJoint };
}
