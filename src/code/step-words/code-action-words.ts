import { counted } from '@/foundation/counted';
import type { PhaseOf } from '@/message/phases';

type CodeAction = PhaseOf<'codeAction'>;

const VERBS = {
  look: { doing: 'Checking', done: 'Checked', failed: "Couldn't check" },
  send: { doing: 'Messaging', done: 'Messaged', failed: "Couldn't message" },
  read: { doing: 'Checking on', done: 'Checked on', failed: "Couldn't check on" },
  stop: { doing: 'Stopping', done: 'Stopped', failed: "Couldn't stop" },
} as const satisfies Record<CodeAction['op'], object>;

function objectOf({ op, device, session }: CodeAction): string {
  if (op === 'look') return device ? `Dovra projects on ${device}` : 'Dovra projects';
  return session?.trim() || 'a code session';
}

export const codeActionDoing = (action: CodeAction) => `${VERBS[action.op].doing} ${objectOf(action)}`;

export const codeActionDone = (action: CodeAction) =>
  `${VERBS[action.op][action.ok === false ? 'failed' : 'done']} ${objectOf(action)}`;

/** Sums up what was done with code sessions. */
export function codeActionsDone(actions: readonly CodeAction[]): string {
  const [first, ...others] = actions.map(codeActionDone);
  if (first === undefined) return 'Worked in Dovra Code';
  if (others.length === 0) return first;
  return others.every((words) => words === first)
    ? `${first} ${actions.length} times`
    : `${first} and ${counted(others.length, 'more step')}`;
}
