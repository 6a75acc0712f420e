import IconBrain from '@tabler/icons-react-native/IconBrain';

import { counted } from '@/foundation/counted';
import { flag, number, text as readText } from '@/foundation/readers';

import { toMemoryOp } from '../readers/step-items';
import { stepKind, type AnyStep, type Raw } from './step-kind';

interface Memory extends Pick<AnyStep, 'pending'> {
  op: NonNullable<ReturnType<typeof toMemoryOp>>;
  text?: string;
  count?: number;
  ok?: boolean;
}

const WORDS = {
  save: { doing: 'Saving to memory', done: 'Saved to memory', failed: "Couldn't save to memory" },
  search: { doing: 'Searching memory', done: 'Searched memory', failed: "Couldn't search memory" },
  forget: { doing: 'Removing from memory', done: 'Removed from memory', failed: "Couldn't remove from memory" },
} as const satisfies Record<Memory['op'], object>;

const memories = (count: number) => (count === 0 ? 'No memories' : counted(count, 'memory', 'memories'));

/** What the label has room for. */
const GIST_MAX = 80;
/** A cut between words may not take more than half of it. */
const GIST_MIN = 40;

function memoryLabel(memory: Memory): string {
  const { doing, done, failed } = WORDS[memory.op];
  if (memory.pending) return doing;
  if (memory.ok === false) return failed;
  const gist = gistOf(memory);
  return gist ? `${done} · ${shortened(gist)}` : done;
}

function gistOf({ op, text, count }: Memory): string | undefined {
  if (op === 'save') return text;
  return count === undefined ? undefined : memories(count);
}

function shortened(gist: string): string {
  if (gist.length <= GIST_MAX) return gist;
  const cut = gist.slice(0, GIST_MAX);
  const lastBlank = cut.lastIndexOf(' ');
  // The last part of the pattern is the first half of a character that the cut went through.
  return `${(lastBlank > GIST_MIN ? cut.slice(0, lastBlank) : cut).replace(/[\s,;:.]+$|[\ud800-\udbff]$/, '')}…`;
}

/** A saved fact of this length can be read in the label already. */
const SHORT_FACT = 28;

/** What was saved, when it is worth reading in full. */
export const memoryFact = ({ op, pending, ok, text = '' }: Memory): string | undefined =>
  op === 'save' && !pending && ok !== false && text.length > SHORT_FACT ? text : undefined;

/** Sums up several steps with the memory. */
function memoriesLabel(steps: readonly Memory[]): string {
  const op = steps[0]?.op;
  if (!op || steps.some((step) => step.op !== op || step.ok === false)) return 'Used memory';
  const finished = steps.filter(({ pending }) => !pending);
  if (finished.length === 0) return WORDS[op].doing;
  switch (op) {
    case 'save':
      return `Saved ${memories(finished.length)}`;
    case 'search':
      return finished.length === 1 ? 'Searched memory' : `Searched memory ${finished.length} times`;
    case 'forget': {
      const removed = finished.reduce((sum, { count = 0 }) => sum + count, 0);
      return removed > 0 ? `Removed ${memories(removed)}` : WORDS.forget.done;
    }
  }
}

export const memory = stepKind({
  read(raw: Raw) {
    const op = toMemoryOp(raw.op);
    return op ? { op, text: readText(raw.text), count: number(raw.count), ok: flag(raw.ok) } : null;
  },
  glyph: { sf: 'brain', fallback: IconBrain },
  doing: memoryLabel,
  done: memoryLabel,
  all: memoriesLabel,
  stacks: true,
  runs: true,
  isLight: true,
  isAnswer: ({ op }) => op === 'save',
});
