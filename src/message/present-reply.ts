import type { AssistantMessage } from './message';
import type { Phase } from './phases';
import { STEP_KINDS } from './steps/known-kinds';

/** The text of a reply while it grows. It runs ahead of the reply's row. */
export interface StreamBody {
  text?: string;
  status?: string;
}

/** The longest text; of equal ones the first. */
export const furthest = (...texts: (string | undefined)[]): string =>
  texts.reduce<string>((longest, text = '') => (text.length > longest.length ? text : longest), '');

/** The pending copy of each phase: the same phase always gives the same one. */
const pendingCopies = new WeakMap<Phase, Phase>();

function asPending(phase: Phase): Phase {
  const copy = pendingCopies.get(phase) ?? { ...phase, pending: true };
  pendingCopies.set(phase, copy);
  return copy;
}

/** A live reply as its stream has it by now. The same message when that changes nothing. */
export function presentLiveReply(message: AssistantMessage, body?: StreamBody): AssistantMessage {
  if (body?.status === 'error') return { ...message, status: 'error', content: '' };
  const content = furthest(body?.text, message.content);
  const last = message.phases.at(-1);
  const isTextBeyond = last ? last.contentOffset !== undefined && content.length > last.contentOffset : content !== '';
  const isRunning = last && !isTextBeyond && !last.pending && STEP_KINDS[last.kind].runs === true;
  const phases = isRunning ? [...message.phases.slice(0, -1), asPending(last)] : message.phases;
  const status = isTextBeyond ? 'streaming' : waitingStatus(phases);
  if (content === message.content && phases === message.phases && status === message.status) return message;
  return { ...message, content, phases, status };
}

function waitingStatus(phases: readonly Phase[]) {
  const kind = phases.findLast(({ pending }) => pending)?.kind;
  return kind === 'search' || kind === 'fetch' ? 'searching' : 'thinking';
}
