import type { ChatMessage } from '@/message/message';
import type { Phase } from '@/message/phases';

/** Whether a reply waits for leave to use a computer. */
export const isOpenRequest = (phase: Phase) => phase.kind === 'computer' && !phase.pending && !phase.decision;

/** The id of the message whose request for a computer is open. Only the latest request counts. */
export function openRequestIn(messages: readonly ChatMessage[]): string | null {
  for (const message of messages.toReversed()) {
    const request = message.role === 'assistant' && message.phases.findLast(({ kind }) => kind === 'computer');
    if (request) return isOpenRequest(request) ? message.id : null;
  }
  return null;
}
