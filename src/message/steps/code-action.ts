/*
 * Puts into words what was done with code sessions, alone or as a run of steps. The reader admits
 * only operations that have an entry in the verb table, so the wording functions can look them up
 * without a check. One function words a finished action, both for the single step and for the
 * summary of several, which keeps the two alike.
 */
import IconCode from '@tabler/icons-react-native/IconCode';

import { counted } from '@/foundation/counted';
import { flag, text } from '@/foundation/readers';

import { oneOf } from '../readers/tolerant';
import { stepKind, type Raw } from './step-kind';

/**
 * A word added here also needs its verbs in the table below, or the type check fails.
 */
const codeOp = oneOf('look', 'send', 'read', 'stop');

interface CodeAction {
  op: NonNullable<ReturnType<typeof codeOp>>;
  device?: string;
  session?: string;
  ok?: boolean;
}

const VERBS = {
  look: { doing: 'Checking', done: 'Checked', failed: "Couldn't check" },
  send: { doing: 'Messaging', done: 'Messaged', failed: "Couldn't message" },
  read: { doing: 'Checking on', done: 'Checked on', failed: "Couldn't check on" },
  stop: { doing: 'Stopping', done: 'Stopped', failed: "Couldn't stop" },
} as const satisfies Record<CodeAction['op'], object>;

/**
 * Only a look names the device; the others name the session, and a blank session name falls back
 * to the general words.
 */
function objectOf({ op, device, session }: CodeAction): string {
  if (op === 'look') return device ? `Dovra projects on ${device}` : 'Dovra projects';
  return session?.trim() || 'a code session';
}

/**
 * Only an explicit false reads as a failure; an absent ok counts as done.
 */
const done = (action: CodeAction) => `${VERBS[action.op][action.ok === false ? 'failed' : 'done']} ${objectOf(action)}`;

/** Something done with a code session. */
export const codeAction = stepKind({
  read(raw: Raw) {
    const op = codeOp(raw.op);
    return op ? { op, device: text(raw.device), session: text(raw.session), ok: flag(raw.ok) } : null;
  },
  glyph: { sf: 'chevron.left.forwardslash.chevron.right', fallback: IconCode },
  doing: (action) => `${VERBS[action.op].doing} ${objectOf(action)}`,
  done,
  all(actions) {
    const [first, ...others] = actions.map(done);
    if (first === undefined) return 'Worked in Dovra Code';
    if (others.length === 0) return first;
    // Compares the finished wording, not the actions. Three sends without a session name read
    // "Messaged a code session 3 times", while differing ones show the first and count the rest.
    return others.every((words) => words === first)
      ? `${first} ${actions.length} times`
      : `${first} and ${counted(others.length, 'more step')}`;
  },
  stacks: true,
  runs: true,
  enters: { makesRoom: true, showsItself: true },
});
