/*
 * A reply whose steps each store a notice about a code session in the reply's thread. No session
 * is started; the rows alone carry the title, the project and the state.
 */
import { codeNotices } from '../chat/artifacts';
import type { Part, Reply } from '../chat/reply';

/**
 * The state belongs to the notice, not to the step, which is done with ok even when the notice
 * says failed.
 */
const session = (title: string, project: string, state: 'asked' | 'failed'): Part => ({
  step: { kind: 'codeAction', op: 'look', device: 'Ana’s laptop' },
  begins: ({ db }, { threadId }) => {
    db.add(codeNotices, { threadId, title, project, state });
    return {};
  },
  takes: 300,
  done: { ok: true },
});

export const sessions: Reply = {
  about: 'Code sessions that call for you above the message field',
  title: 'Sessions on the laptop',
  parts: [session('Fix tests', 'api', 'asked'), session('Sort the attic', '', 'failed'), 'One session has a question for you, and one has failed.'],
};
