import type { Answer } from '@/foundation/backend/message-parts';

import { editionOf, type AssistantMessage, type ChatMessage } from './message';
import type { PhaseOf } from './phases';
import { lastWritten } from './written';

export type { Answer };

/** What a reply asks the person, and what they answer. */
export interface Question {
  id: string;
  prompt: string;
  header?: string;
  type: 'single' | 'multi' | 'text' | 'attachment';
  options?: QuestionOption[];
  placeholder?: string;
}

export interface QuestionOption {
  label: string;
  description?: string;
  /** Comes only with the questions of code sessions. */
  preview?: string;
}

type QuestionPhase = PhaseOf<'question'>;
type AskedQuestion = QuestionPhase & { questions: Question[] };

/** Whether a reply with this status is no longer being made. */
export const isTerminal = (status: string | undefined) =>
  status === undefined || status === 'complete' || status === 'stopped' || status === 'error';

const isAskedQuestion = (phase: AssistantMessage['phases'][number]): phase is AskedQuestion =>
  phase.kind === 'question' && !phase.pending && (phase.questions?.length ?? 0) > 0;

const openQuestionOf = ({ phases }: AssistantMessage) =>
  phases.filter(isAskedQuestion).findLast(({ answered }) => !answered);

/** The last message when it is a reply. */
function lastReply(messages: readonly ChatMessage[]): AssistantMessage | null {
  const last = lastWritten(messages);
  return last?.role === 'assistant' ? last : null;
}

/** The id of the message whose question waits for its answer, once that reply is complete. */
export function openQuestionIn(messages: readonly ChatMessage[]): string | null {
  const reply = lastReply(messages);
  return reply?.status === 'complete' && openQuestionOf(reply) ? reply.id : null;
}

/** The question to show. It can be answered only once its reply is complete. */
export function askingIn(messages: readonly ChatMessage[]) {
  const reply = lastReply(messages);
  if (!reply || (isTerminal(reply.status) && reply.status !== 'complete')) return null;
  const open = openQuestionOf(reply);
  return open ? { messageId: reply.id, edition: editionOf(reply), questions: open.questions, ready: reply.status === 'complete' } : null;
}

/** The message with its open question answered, or the message itself when it has none. */
export function withAnswers<T extends ChatMessage>(message: T, answers: Answer[]): T {
  const open = message.role === 'assistant' ? openQuestionOf(message) : undefined;
  if (!open || message.role !== 'assistant') return message;
  const phases = message.phases.map((phase) => (phase === open ? { ...open, answers, answered: true } : phase));
  return { ...message, phases };
}

/** Turns what a form holds for a question into its answer. */
export function toAnswer(
  { id, type }: Question,
  value: { selected: string[]; text: string },
  files: readonly { name: string }[],
): Answer {
  const selected = type === 'single' || type === 'multi' ? value.selected : [];
  const text = type === 'attachment' ? '' : value.text.trim();
  const attachments = type === 'attachment' ? files.map(({ name }) => name) : [];
  if (selected.length === 0 && !text && attachments.length === 0) return { id, skipped: true };
  return {
    id,
    ...(selected.length > 0 && { selected }),
    ...(text && { text }),
    ...(attachments.length > 0 && { attachments }),
  };
}

/** The lines under an option's label, without repeats. */
export function optionDetail({ label, description, preview }: QuestionOption): string {
  const lines = [label, description, preview].map((line) => line?.trim() ?? '').filter((line) => line !== '');
  const shown = lines.filter((line, index) => line !== lines[index - 1] && line !== label.trim());
  return shown.join('\n');
}

export function answerText({ type }: Question, answer: Answer | undefined): string {
  const files = answer?.attachments?.join(', ');
  const parts = [
    answer?.selected?.join(', '),
    answer?.text?.trim(),
    type === 'attachment' && (files ? `Attached ${files}` : 'No files attached'),
  ];
  return parts.filter(Boolean).join(' — ') || 'Skipped';
}

/** The message that answers these questions. */
export function serializeAnswers(questions: readonly Question[], answers: readonly Answer[]): string {
  const byId = new Map(answers.map((answer) => [answer.id, answer]));
  const [only] = questions;
  if (only && questions.length === 1) return answerText(only, byId.get(only.id));
  return questions
    .map(
      (question) =>
        `${question.header?.trim() || question.prompt.trim()}: ${answerText(question, byId.get(question.id))}`,
    )
    .join('\n');
}

/** Whether a message is the written form of the answers to the question before it. */
export function isFormAnswer(previous: ChatMessage | undefined, message: ChatMessage): boolean {
  if (message.role !== 'user' || previous?.role !== 'assistant') return false;
  const asked = previous.phases.filter(isAskedQuestion).findLast(({ answered }) => answered);
  if (!asked?.answers) return false;
  return serializeAnswers(asked.questions, asked.answers).trim() === message.content.trim();
}
