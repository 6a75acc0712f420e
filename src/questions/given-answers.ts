import { begunWords, handOn, wordsAt, writeWords, type Place, type Words } from '@/app-state/begun-words';

import { NO_VALUE, type FormValue } from './form-values';

/**
 * Answers are begun words. Beside their files, `more` holds what was answered to each question, which of them a file answers,
 * and the step that the person is at: each under a name of its own, so that answers that come back join those given since.
 */
interface Given {
  step?: number;
  /** By question. */
  values?: readonly (readonly [string, FormValue])[];
  /** By file, the question that it answers. */
  owners?: readonly (readonly [string, string])[];
}

const ANSWERS = 'answers ';
const STEP = 'step';
const VALUE = 'value ';
const OWNER = 'owner ';

export const answersPlace = (askedAs: string, threadId: string | null): Place => ({ at: ANSWERS + askedAs, threadId });

export const stepIn = (words: Words | undefined) => Number(words?.more?.[STEP] ?? 0);
export const valueIn = (words: Words | undefined, question: string) => (words?.more?.[VALUE + question] as FormValue | undefined) ?? NO_VALUE;
export const ownerIn = (words: Words | undefined, file: string) => words?.more?.[OWNER + file];

export const moreOf = ({ step, values = [], owners = [] }: Given): NonNullable<Words['more']> => ({
  ...(step !== undefined && { [STEP]: step }),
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
  const more = { ...now?.more, ...moreOf(given) };
  writeWords(place, { more: now?.files?.length || Object.entries(more).some(isAnswer) ? more : undefined });
}

/** Whether the person is answering it. */
export function isBeingAnswered(askedAs: string): boolean {
  const { files, more } = wordsAt(ANSWERS + askedAs) ?? {};
  return Boolean(files?.length || more);
}

const writtenIn = ({ more = {} }: Words) =>
  Object.entries(more).flatMap((entry) => (isAnswer(entry) ? ((entry[1] as FormValue).text.trim() || []) : [])).join('\n');

const GONE = 'The question was settled meanwhile. This is what you had written.';

/** What was written for questions that their thread asks no more goes on in its message field. */
export function handOnAnswers(threadId: string, to: Place, isGone: (askedAs: string) => boolean): void {
  for (const words of begunWords.get().values()) {
    const isMeant = words.threadId === threadId && words.at.startsWith(ANSWERS) && isGone(words.at.slice(ANSWERS.length));
    if (isMeant) handOn(words, to, GONE, writtenIn(words));
  }
}
