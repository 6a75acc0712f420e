import type { Fragment, Mark } from 'prosemirror-model';
import { Transform } from 'prosemirror-transform';

import { sameWords } from './inline';
import { schema } from './schema';
import { writeInline, type Place } from './write-inline';

const { nodes, marks } = schema;

interface Ways {
  place: Place;
  /** What a source says with these blocks below it; null when it is another kind of block, or several. */
  read: (source: string, below?: string) => Fragment | null;
  /** How the block stood there before. */
  before: string;
  /** Ways that keep the source of what wasn't changed. */
  patch: (content: Fragment) => Iterable<string>;
  /** Makes a block of words. */
  wrap: (words: string) => string;
}

/** Signs are read more closely throughout a text that has a doubtful one. */
const DOUBTFUL = '\n~\n';

const ESCAPED = /\\[!-/:-@[-`{-~]/g;

/** How many signs two texts begin with alike. */
function sharedLength(one: ArrayLike<string>, other: ArrayLike<string>): number {
  let length = 0;
  while (length < one.length && one[length] === other[length]) length++;
  return length;
}

/**
 * Takes the first way to write words that reads as what is on the page. Markdown can't hold every look: its signs stick
 * to letters only, for one. Then the look gives way, never a word.
 */
export function firstThatReads(shown: Fragment, { place, read, before, patch, wrap }: Ways): string {
  const tried = new Map<string, Fragment | null>();
  const says = (source: string, content: Fragment) => {
    if (!tried.has(source)) tried.set(source, read(source));
    const found = tried.get(source)!;
    if (found === null || !sameWords(found, content)) return false;
    const again = /[*~_]/.test(source) ? read(source, DOUBTFUL) : found;
    return again !== null && sameWords(again, content);
  };
  const written = (content: Fragment) =>
    ([false, true, 'all'] as const).flatMap((escapes) => (['*', '_'] as const).map((em) => wrap(writeInline(content, { place, escapes, em }))));

  /** One odd sign needs its backslash, and has all others written with one as well. These go again, but not what stood there. */
  const leanly = (source: string, content: Fragment) => {
    const from = sharedLength(source, before);
    const to = source.length - sharedLength([...source.slice(from)].reverse(), [...before.slice(from)].reverse());
    const added = source.slice(from, to);
    const lean = [...new Set(added.match(ESCAPED))].reduce((words, sign) => {
      const without = words.replaceAll(sign, sign.slice(1));
      return says(source.slice(0, from) + without + source.slice(to), content) ? without : words;
    }, added);
    return source.slice(0, from) + lean + source.slice(to);
  };

  const wayFor = (content: Fragment) => {
    for (const source of patch(content)) if (says(source, content)) return leanly(source, content);
    const found = written(content).find((source) => says(source, content));
    return found && leanly(found, content);
  };

  const tight = tightened(shown);
  const wide = spread(tight);
  for (const content of new Set([shown, tight, wide])) {
    const way = wayFor(content);
    if (way !== undefined) return way;
  }

  const looks = looksOf(wide);
  const isSigned = ({ mark }: Look) => SIGNED.includes(mark.type);
  for (const look of [...looks.filter(isSigned).reverse(), ...looks.filter((one) => !isSigned(one))]) {
    const found = wayFor(without(wide, look));
    if (found !== undefined) return found;
  }
  let kept = looks.reduce(without, wide);
  let best = wayFor(kept);
  for (const { from, to, mark } of looks) {
    const more = changed(kept, (words) => words.addMark(from, to, mark));
    const found = written(more).find((source) => says(source, more));
    if (found === undefined) continue;
    [kept, best] = [more, found];
  }
  return best ?? wrap(writeInline(kept, { place, escapes: 'all' }));
}

const SIGNED = [marks.strong!, marks.em!, marks.strike!];
/** What can be done without comes last. */
const ALL = [marks.link!, marks.code!, ...SIGNED, marks.math!, marks.verbatim!];

interface Look {
  from: number;
  to: number;
  mark: Mark;
}

function looksOf(content: Fragment): Look[] {
  const found: Look[] = [];
  for (const type of ALL) {
    let last: Look | undefined;
    content.forEach((node, offset) => {
      const mark = type.isInSet(node.marks);
      if (mark && last?.to === offset && last.mark.eq(mark)) last.to += node.nodeSize;
      else if (mark) found.push((last = { from: offset, to: offset + node.nodeSize, mark }));
    });
  }
  return found;
}

const changed = (content: Fragment, change: (words: Transform) => void): Fragment => {
  const words = new Transform(nodes.paragraph!.create(null, content));
  change(words);
  return words.docChanged ? words.doc.content : content;
};

const without = (content: Fragment, { from, to, mark }: Look) => changed(content, (words) => words.removeMark(from, to, mark));

/** Looks without the blanks and signs at their ends. */
function tightened(content: Fragment): Fragment {
  const text = content.textBetween(0, content.size, '', () => '\n');
  return looksOf(content).reduce((tight, look) => {
    if (!SIGNED.includes(look.mark.type)) return tight;
    const run = text.slice(look.from, look.to);
    const first = look.from + /^[^\p{L}\p{N}]*/u.exec(run)![0].length;
    const last = look.to - /[^\p{L}\p{N}]*$/u.exec(run)![0].length;
    return changed(tight, (words) => words.removeMark(look.from, first, look.mark).removeMark(Math.max(first, last), look.to, look.mark));
  }, content);
}

/** Italics can't begin within a word: they take all of it. */
function spread(content: Fragment): Fragment {
  const text = content.textBetween(0, content.size, '', () => '\n');
  return looksOf(content).reduce((wide, { from, to, mark }) => {
    if (mark.type !== marks.em) return wide;
    const start = from - /[\p{L}\p{N}]*$/u.exec(text.slice(0, from))![0].length;
    return changed(wide, (words) => words.addMark(start, to, mark));
  }, content);
}
