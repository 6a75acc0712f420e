/** Two people have changed one Markdown text: gives one with the changes of both, block by block. */

interface Block {
  text: string;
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
    if (last && fence) {
      last.text += text.slice(end, lineEnd);
      end = lineEnd;
      if (mark.startsWith(fence) && line.trim() === mark) fence = '';
    } else if (line.trim() === '') isOpen = false;
    else {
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
function stayed(from: Blocks, to: Blocks, start = 0, toStart = 0, end = from.length, toEnd = to.length): Pair[] {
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

function singles(from: Blocks, to: Blocks, start: number, toStart: number, end: number, toEnd: number): Pair[] {
  const placesIn = (blocks: Blocks, first: number, behind: number) => {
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

interface Change {
  start: number;
  end: number;
  blocks: Blocks;
}

/** What was changed, block by block where as many stand there as before. */
function changes(over: Blocks, now: Blocks, pairs: readonly Pair[]): Change[] {
  const found: Change[] = [];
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

/** What one of them has in a stretch of the former text. */
function standing(over: Blocks, made: readonly Change[], start: number, end: number): Blocks {
  const blocks: Block[] = [];
  for (const change of made) {
    blocks.push(...over.slice(start, change.start), ...change.blocks);
    start = change.end;
  }
  return [...blocks, ...over.slice(start, end)];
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

/**
 * `over` is the text that both have changed. What only one of them has changed, added or deleted is so in the outcome, but
 * nothing goes that the other has written on.
 */
export function mergeBlocks(over: string, mine: string, theirs: string, choose = myBlocks): Merged {
  if (mine === theirs || theirs === over) return { text: mine, clashes: [] };
  if (mine === over) return { text: theirs, clashes: [] };
  const [old, own, other] = [blocksOf(over), blocksOf(mine), blocksOf(theirs)];
  const [ownPairs, otherPairs] = [stayed(old, own), stayed(old, other)];
  const [ownPlaces, otherPlaces] = [new Map(ownPairs), new Map(otherPairs)];
  const [ownChanges, otherChanges] = [changes(old, own, ownPairs), changes(old, other, otherPairs)];

  const outcome: Block[] = [];
  const clashes: { mine: string; theirs: string }[] = [];
  const settle = (before: Blocks, ours: Blocks, others: Blocks) => {
    let [first, last] = [0, 0];
    const most = Math.min(ours.length, others.length);
    while (first < most && ours[first]!.text === others[first]!.text) first += 1;
    while (last < most - first && ours.at(-1 - last)!.text === others.at(-1 - last)!.text) last += 1;
    const [one, two] = [ours.slice(first, ours.length - last), others.slice(first, others.length - last)];
    outcome.push(...others.slice(0, first));
    if (isWithin(one, before) || isWithin(one, two)) outcome.push(...two);
    else if (isWithin(two, before) || isWithin(two, one)) outcome.push(...one);
    else if (before.length === 0) outcome.push(...two, ...one);
    else {
      clashes.push({ mine: written(one, ''), theirs: written(two, '') });
      outcome.push(...choose(one, two));
    }
    outcome.push(...others.slice(others.length - last));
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
    if (ours.length === 0) outcome.push(...standing(old, others, at, end));
    else if (others.length === 0) outcome.push(...standing(old, ours, at, end));
    else settle(before, standing(old, ours, at, end), standing(old, others, at, end));
    at = end;
  }
  const [oldEnd, ownEnd] = [endOf(over), endOf(mine)];
  return { text: written(outcome, ownEnd === oldEnd ? endOf(theirs) : ownEnd), clashes };
}
