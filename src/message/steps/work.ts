/*
 * Words the work done on a person's computer, one step at a time or summed up. A summary prefers a
 * title that all steps share, then counts by verb and noun, then the first title with the number
 * of other steps, and at last a bare count. Looks at the result have a simpler summary of their
 * own, which leaves tallies aside.
 */
import IconDeviceDesktopFilled from '@tabler/icons-react-native/IconDeviceDesktopFilled';
import IconEyeFilled from '@tabler/icons-react-native/IconEyeFilled';

import { counted } from '@/foundation/counted';
import type { IconPair } from '@/foundation/icon';
import { flag, text } from '@/foundation/readers';

import { marked } from '../readers/tolerant';
import { lowerFirst } from './sentence';
import { stepKind, type Raw } from './step-kind';

/** How like steps are counted: "Read" and "file" give "Read 3 files". */
interface Tally {
  verb: string;
  noun: string;
}

/** What a coding tool can tell beyond the record of a reply. */
export interface ToldWork {
  /** The words while it is under way. */
  action?: string;
  tally?: Tally;
}

interface WorkStep extends ToldWork {
  title?: string;
  ok?: boolean;
  preview?: true;
}

/** Sums up several steps of work on a computer. */
function workSummary(steps: readonly WorkStep[]): string {
  // A failed step gives undefined here, so a single failure among steps of the same title keeps
  // that title from speaking for all of them.
  const titles = steps.map(({ title, ok }) => (ok === false ? undefined : title));
  const [shared] = titles;
  const isShared = shared !== undefined && titles.every((title) => title === shared);
  // Steps without a tally vanish in flatMap, so equal lengths mean that each step has one.
  const tallies = steps.flatMap(({ tally }) => tally ?? []);
  const areTallied = tallies.length === steps.length;

  // Tallies beat a shared title only if none of them counts a mere "tool": three steps that share
  // a title but tally "Read" and "file" become "Read 3 files".
  if (isShared && !(areTallied && tallies.every(({ noun }) => noun !== 'tool'))) {
    return `${shared} ${counted(steps.length, 'time')}`;
  }
  if (areTallied) return talliesInWords(tallies);
  const first = steps.find(({ title }) => title)?.title;
  return first
    ? `${first} and ${counted(steps.length - 1, 'more step')}`
    : `Took ${counted(steps.length, 'step')} on your computer`;
}

function talliesInWords(tallies: readonly Tally[]): string {
  const counts = new Map<string, { tally: Tally; count: number }>();
  for (const tally of tallies) {
    const key = JSON.stringify([tally.verb, tally.noun]);
    // Setting a key again keeps its first place in the Map, so read, edit, read is told as two
    // reads and then one edit.
    counts.set(key, { tally, count: (counts.get(key)?.count ?? 0) + 1 });
  }
  return [...counts.values()]
    .map(({ tally, count }, index) => (index > 0 ? lowerFirst : String)(tallyInWords(tally, count)))
    .join(', ');
}

const tallyInWords = ({ verb, noun }: Tally, count: number) =>
  noun === 'time' && count === 1 ? verb : `${verb} ${counted(count, noun, noun === 'search' ? 'searches' : undefined)}`;

/** Sums up several looks at the result. */
export function lookSummary(looks: readonly WorkStep[]): string {
  const [first, ...others] = looks.flatMap(({ title }) => title ?? []);
  if (first === undefined) return `Checked the result ${counted(looks.length, 'time')}`;
  // Untitled looks were dropped above, so the lengths are compared too: of three looks with two
  // equal titles, others has 1 entry instead of 2, and the title isn't taken as shared.
  const isShared = others.length === looks.length - 1 && others.every((title) => title === first);
  return isShared ? `${first} ${counted(looks.length, 'time')}` : `${first} and ${counted(looks.length - 1, 'more check')}`;
}

/** For a look at the result. */
export const lookGlyph: IconPair = { sf: 'eye.fill', fallback: IconEyeFilled };

/** Work on one of the person's computers. */
export const work = stepKind({
  read: (raw: Raw) => ({ title: text(raw.title), ok: flag(raw.ok), preview: marked(raw.preview) }),
  glyph: { sf: 'desktopcomputer', fallback: IconDeviceDesktopFilled },
  doing: ({ action, title, preview }: WorkStep) =>
    action ?? title ?? (preview ? 'Checking the result' : 'Working on your computer'),
  done({ title, preview, ok }) {
    if (title) return title;
    if (!preview) return 'Worked on your computer';
    return ok === false ? "Couldn't check the result" : 'Checked the result';
  },
  all: workSummary,
  stacks: true,
  runs: true,
});
