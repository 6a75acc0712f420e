import { begunWords, endWords, fieldOf, handOn, partsOf, wordsAt, wordsOf, writeWords, type Begun, type Place, type Words } from '@/app-state/begun-words';

import { NO_VALUE, type FormValue } from './form-values';

/**
 * Answers are begun words. Beside their files, `more` holds what was answered to each question, which of them a file answers,
 * and the step that the person is at: each under a name of its own, so that answers that come back join those given since.
 */
interface Given {
  step?: number;
  /** They have gone to a computer, which may still refuse them. */
  sent?: true;
  /** By question. */
  values?: readonly (readonly [string, FormValue])[];
  /** By file, the question that it answers. */
  owners?: readonly (readonly [string, string])[];
}

const ANSWERS = 'answers';
const STEP = 'step';
const SENT = 'sent';
const VALUE = 'value ';
const OWNER = 'owner ';

export const answersPlace = (askedAs: string, threadId: string | null): Place => ({ at: fieldOf(ANSWERS, askedAs), threadId });

export const stepIn = (words: Words | undefined) => Number(words?.more?.[STEP] ?? 0);
export const valueIn = (words: Words | undefined, question: string) => (words?.more?.[VALUE + question] as FormValue | undefined) ?? NO_VALUE;
export const ownerIn = (words: Words | undefined, file: string) => words?.more?.[OWNER + file];

export const moreOf = ({ step, sent, values = [], owners = [] }: Given): NonNullable<Words['more']> => ({
  ...(step !== undefined && { [STEP]: step }),
  ...(sent && { [SENT]: sent }),
  ...Object.fromEntries(values.map(([question, value]) => [VALUE + question, value])),
  ...Object.fromEntries(owners.map(([file, question]) => [OWNER + file, question])),
});

const isAnswer = ([name, value]: [string, unknown]) => {
  const { selected, text } = name.startsWith(VALUE) ? (value as FormValue) : NO_VALUE;
  return selected.length > 0 || text.trim() !== '';
};

/** A step alone, or answers that were taken back, are nothing that somebody would miss. */
export function noteAnswers(place: Place, given: Given): void {
  const now = begunWords.get().get(place.at);
  const { [SENT]: _, ...before } = now?.more ?? {};
  const more = { ...before, ...moreOf(given) };
  writeWords(place, { more: now?.files?.length || Object.entries(more).some(isAnswer) ? more : undefined });
}

/** Whether the person is answering it. */
export function isBeingAnswered(askedAs: string): boolean {
  const { files, more } = wordsAt(fieldOf(ANSWERS, askedAs)) ?? {};
  return Boolean(files?.length || more);
}

/** What was only chosen is nothing that somebody would miss. */
function writtenIn({ more = {} }: Words): string {
  const given = Object.entries(more).flatMap((entry) => (isAnswer(entry) ? (entry[1] as FormValue) : []));
  const hasWords = given.some(({ text }) => text.trim());
  return hasWords ? given.map(({ selected, text }) => [...selected, text.trim()].filter(Boolean).join(', ')).join('\n') : '';
}

/** The same words with what was written to the questions as their text. Others stay as they are. */
export const asText = (words: Begun): Begun => (partsOf(words.at).kind === ANSWERS ? { ...words, text: writtenIn(words) } : words);

/** What was written for questions that their thread asks no more goes on in its message field. What was sent has arrived. */
export function handOnAnswers(threadId: string, isGone: (askedAs: string) => boolean): void {
  const gone = wordsOf(ANSWERS, (askedAs, words) => words.threadId === threadId && isGone(askedAs));
  const isSent = ({ more }: Words) => more?.[SENT] === true;
  for (const { at } of gone.filter(isSent)) endWords(at);
  handOn(gone.filter((words) => !isSent(words)).map(asText), 'The question was settled meanwhile');
}
