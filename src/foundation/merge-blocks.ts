import { blocksOf, endOf, written, type Block, type Blocks } from './markdown-blocks';
import { changed, changes, followMoves, stayed, type Change, type Piece } from './same-pieces';

/** Two people have changed one Markdown text: gives one with the changes of both, block by block, and word by word within one. */
export interface Merged {
  text: string;
  /** Where both changed the same block, as each of them has it. */
  clashes: readonly Clash[];
  /** Their text with those blocks as they were. Whoever writes on from the outcome has made it over this. */
  ground: string;
}

interface Clash {
  mine: string;
  theirs: string;
}

/** What stands where both have changed the same block. */
export type Choose = (mine: Blocks, theirs: Blocks) => Blocks;

export const myBlocks: Choose = (mine) => mine;
export const theirBlocks: Choose = (_, theirs) => theirs;
export const bothBlocks: Choose = (mine, theirs) => [...theirs, ...mine];

/**
 * `over` is the text that both have changed. What only one of them has changed, added or deleted is so in the outcome, but
 * nothing goes that the other has written on.
 */
export function mergeBlocks(over: string, mine: string, theirs: string, choose = myBlocks): Merged {
  if (mine === theirs || theirs === over) return { text: mine, clashes: [], ground: theirs };
  if (mine === over) return { text: theirs, clashes: [], ground: theirs };
  const { isJoint, ...merged } = merge(over, mine, theirs, choose, true);
  // Whoever looks again must find their own words there, and not put them there twice.
  const isFound = (text: string) => hasNews(over, text, merged.text) || saysSame(merge(over, text, merged.text, bothBlocks, true).text, merged.text);
  return isJoint && !(isFound(mine) && isFound(theirs)) ? merge(over, mine, theirs, choose, false) : merged;
}

/** `mayJoin`: within a block as well. Tells whether that was done. */
function merge(over: string, mine: string, theirs: string, choose: Choose, mayJoin: boolean): Merged & { isJoint: boolean } {
  /** By a block that was changed where it has moved to, what stood there. */
  const before = new Map<Block, Blocks>();
  const placed = (block: Block, former: Block, isFirst: boolean) => {
    const there = isFirst ? { ...block, gap: former.gap, after: former.after } : { ...block };
    before.set(there, isFirst ? [former] : []);
    return there;
  };
  const [asWritten, other] = followMoves(blocksOf(over), blocksOf(theirs), blocksOf(mine), placed);
  const [old, own] = followMoves(asWritten, blocksOf(mine), other, placed);
  const [ownPairs, otherPairs] = [stayed(old, own), stayed(old, other)];
  /** The former blocks as each of them has them: with other room before them. */
  const [asOwn, asOther] = [withRoomOf(own, ownPairs, old), withRoomOf(other, otherPairs, old)];
  const [ownMade, otherMade] = [changes(old, own, ownPairs), changes(old, other, otherPairs)];

  const outcome: Block[] = [];
  const ground: Block[] = [];
  const clashes: Clash[] = [];
  let isJoint = false;
  let at = 0;
  const leaveUpTo = (end: number) => {
    for (; at < end; at++) {
      // The room is taken from whoever has changed it.
      outcome.push((asOwn[at]!.gap === old[at]!.gap ? asOther : asOwn)[at]!);
      ground.push(asOther[at]!);
    }
  };
  for (const { start, end, ours, others } of meetings(withoutDoubles(ownMade, otherMade), withoutDoubles(otherMade, ownMade))) {
    leaveUpTo(start);
    const former = old.slice(start, end);
    const [mineHere, theirsHere] = [changed(asOwn, ours, start, end), changed(asOther, others, start, end)];
    const settled: Settled =
      ours.length === 0 ? { blocks: theirsHere } : others.length === 0 ? { blocks: mineHere } : settle(former, mineHere, theirsHere, choose, mayJoin);
    outcome.push(...settled.blocks);
    ground.push(...(settled.clash ? former : theirsHere));
    if (settled.clash) clashes.push(settled.clash);
    isJoint ||= settled.isJoint ?? false;
    at = end;
  }
  leaveUpTo(old.length);
  const [oldEnd, ownEnd, otherEnd] = [over, mine, theirs].map(endOf);
  return {
    text: written(outcome, ownEnd === oldEnd ? otherEnd! : ownEnd!),
    clashes,
    ground: clashes.length > 0 ? written(ground.flatMap((block) => before.get(block) ?? block), otherEnd!) : theirs,
    isJoint,
  };
}

function withRoomOf(text: Blocks, pairs: ReturnType<typeof stayed>, over: Blocks): Blocks {
  const places = new Map(pairs);
  return over.map((block, at) => text[places.get(at) ?? -1] ?? block);
}

/** A stretch of the former text in which somebody has changed something, and who. */
interface Meeting {
  start: number;
  end: number;
  ours: Change<Block>[];
  others: Change<Block>[];
}

function meetings(own: readonly Change<Block>[], other: readonly Change<Block>[]): Meeting[] {
  const found: Meeting[] = [];
  const all = [...own.map((change) => ({ change, by: 'ours' as const })), ...other.map((change) => ({ change, by: 'others' as const }))];
  // What was added before a block comes before what that block has become.
  all.sort(({ change: one }, { change: two }) => one.start - two.start || one.end - two.end);
  for (const { change, by } of all) {
    const { start, end } = change;
    let last = found.at(-1);
    const isIn = last && ((last.start === start && last.end === end) || (last.start < end && start < last.end));
    if (!last || !isIn) found.push((last = { start, end, ours: [], others: [] }));
    last[by].push(change);
    last.end = Math.max(last.end, end);
  }
  return found;
}

/** Without what was added beside a block that the others have changed, where they have added the same. */
const withoutDoubles = (made: readonly Change<Block>[], others: readonly Change<Block>[]) =>
  made.filter(({ start, end, pieces }) => {
    const isSame = (part: Blocks) => part.length === pieces.length && isWithin(part, pieces);
    const hasAdded = (each: Change<Block>) =>
      each.start < each.end && ((each.start === end && isSame(each.pieces.slice(0, pieces.length))) || (each.end === start && isSame(each.pieces.slice(-pieces.length))));
    return start < end || !others.some(hasAdded);
  });

interface Settled {
  blocks: Blocks;
  clash?: Clash;
  isJoint?: true;
}

/** What stands in a stretch that both have changed. */
function settle(before: Blocks, ours: Blocks, others: Blocks, choose: Choose, mayJoin: boolean): Settled {
  let [first, last] = [0, 0];
  const most = Math.min(ours.length, others.length);
  while (first < most && ours[first]!.text === others[first]!.text) first += 1;
  while (last < most - first && ours.at(-1 - last)!.text === others.at(-1 - last)!.text) last += 1;
  const [one, two] = [ours.slice(first, ours.length - last), others.slice(first, others.length - last)];
  const between = (...blocks: Blocks): Settled => ({ blocks: [...others.slice(0, first), ...blocks, ...others.slice(others.length - last)] });
  if (isWithin(one, before) || isWithin(one, two)) return between(...two);
  if (isWithin(two, before) || isWithin(two, one)) return between(...one);
  if (before.length === 0) return between(...two, ...one);
  const joint = mayJoin ? joinWords(before, ours, others, choose === bothBlocks) : null;
  if (joint) return { blocks: joint, isJoint: true };
  return { ...between(...choose(one, two)), clash: { mine: written(one, ''), theirs: written(two, '') } };
}

/** Whether all of its blocks stand in the other, in this order. */
function isWithin(part: readonly Piece[], whole: readonly Piece[]): boolean {
  let found = 0;
  for (const { text } of whole) if (text === part[found]?.text) found += 1;
  return found === part.length;
}

/** What a block is made of, and how near two changes of that may come to each other. */
const LINES = { piece: /\n?.+|\n/g, apart: 0 };
const WORDS = { piece: /\s*\S+/g, apart: 1 };

/**
 * Blocks that both have changed, each in other lines of them, or in other words. Words that both have put into one place make no
 * sentence, so they come together only where both texts must stand in one.
 */
function joinWords(over: Blocks, mine: Blocks, theirs: Blocks, isOneText: boolean): Blocks | null {
  const joinBy = ({ piece, apart }: typeof LINES) => {
    const piecesOf = (text: string): Piece[] => (text.match(piece) ?? []).map((each) => ({ text: each }));
    // Each piece brings the room before it, also the first one, which may come to stand elsewhere.
    const [old, own, other] = [over, mine, theirs].map((blocks) => piecesOf(`\n\n${written(blocks, '')}`)) as [Piece[], Piece[], Piece[]];
    if (apart > 0) return joined(old, own, other, apart, isOneText);
    const [asWritten, moved] = followMoves(old, other, own, (piece) => piece);
    return joined(...followMoves(asWritten, own, moved, (piece) => piece), moved, apart, true);
  };
  const isCode = over.some(({ kind }) => kind === 'code');
  const [first, ...rest] = blocksOf(joinBy(LINES) ?? (isCode ? null : joinBy(WORDS)) ?? '');
  return first ? [{ ...first, gap: theirs[0]!.gap, after: theirs[0]!.after }, ...rest] : null;
}

/** The changes of both, unless some meet. What both have added in one place may stand there one after the other. */
function joined(over: readonly Piece[], one: readonly Piece[], other: readonly Piece[], apart: number, mayAdd: boolean): string | null {
  const all = changes(over, other);
  const own = changes(over, one).filter((change) => !all.some((each) => holds(each, change)));
  const others = all.filter((change) => !own.some((each) => holds(each, change)));
  const areAdded = (change: Change<Piece>, each: Change<Piece>) => mayAdd && change.start === change.end && each.start === each.end;
  const meet = (change: Change<Piece>, each: Change<Piece>) => change.start < each.end + apart && each.start < change.end + apart;
  if (own.some((change) => others.some((each) => meet(change, each) && !areAdded(change, each)))) return null;
  const made = [...others, ...own].sort((first, second) => first.start - second.start || first.end - second.end);
  return changed(over, made).map(({ text }) => text).join('');
}

/** Whether a change there brings the same pieces, perhaps among others. */
const holds = (each: Change<Piece>, { start, end, pieces }: Change<Piece>) =>
  each.start <= start && end <= each.end && isRun(pieces, each.pieces);

/** Whether all of them stand there, with nothing in between. */
const isRun = (part: readonly Piece[], whole: readonly Piece[]) =>
  part.length === 0 ? whole.length === 0 : whole.some((_, at) => part.every(({ text }, place) => text === whole[at + place]?.text));

function newBlocks(over: string, text: string): Blocks {
  const old = new Set(blocksOf(over).map((block) => block.text));
  return blocksOf(text).filter((block) => !old.has(block.text));
}

/** The blocks that were written or changed since. */
export const newsOf = (over: string, text: string): string => written(newBlocks(over, text), '').trim();

const linesOf = (text: string) => text.split('\n').map((line) => line.trim()).filter(Boolean);
const without = (lines: readonly string[], others: readonly string[]) => {
  const known = new Set(others);
  return lines.filter((line) => !known.has(line));
};
const wordsOf = (lines: readonly string[]) => lines.flatMap((line) => line.split(/\s+/)).map((text) => ({ text }));

/**
 * Whether a text was made with another one in sight: it has most of the lines that this has brought, or at least all of their
 * words, or lacks most of those that it has taken out. Somebody may have changed the rest since.
 */
export function hasNews(over: string, other: string, text: string): boolean {
  const [old, seen, now] = [over, other, text].map(linesOf) as [string[], string[], string[]];
  const [brought, taken] = [without(seen, old), without(old, seen)];
  if (brought.length === 0) return 2 * without(taken, now).length >= taken.length;
  return 2 * without(brought, now).length < brought.length || isWithin(wordsOf(brought), wordsOf(without(now, old)));
}

const withoutRoom = (text: string) => text.trim().replace(/\n\s*\n/g, '\n\n');

/** Whether two texts differ in nothing but the room between their blocks. */
export const saysSame = (one: string, other: string): boolean => withoutRoom(one) === withoutRoom(other);
