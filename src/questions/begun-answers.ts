import { endWords, wordsAt, writeWords } from '@/app-state/begun-words';
import { whenShut } from '@/app-state/closing-with-lock';
import { deleteCopies } from '@/attachments/attachment-list';
import type { DraftAttachment } from '@/attachments/draft-attachment';
import { draftOfSent } from '@/attachments/face-of';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';

import type { FormValue, FormValues } from './form-values';

interface Begun {
  threadId: string | null;
  step: number;
  values: FormValues;
  /** Those that are ready to be sent. */
  files: readonly DraftAttachment[];
  /** By the mark of a file, the question that it answers. */
  owners: ReadonlyMap<string, string>;
  /** They have come back from a send. Called when they stand in their form. */
  onTaken?: () => void;
}

/** The address of a file is known before a list has taken it. One that was sent before has none on this device. */
export const markOf = ({ uri, id }: Pick<DraftAttachment, 'uri' | 'id'>) => uri || id;

const MOST = 20;

/** By the question. People look things up in other chats before they answer, and come back. */
const begun = new Map<string, Begun>();
/** By the question, how often answers have come back to it. Its form is a new one then, which takes them up. */
export const returnsTo = createStore<ReadonlyMap<string, number>>(new Map());
forgetOnSignOut('answers that were begun', () => {
  [...begun.keys()].forEach(forgetBegun);
  returnsTo.set(new Map());
  withdrawn.clear();
});

whenShut((threadId) => {
  for (const [question, each] of [...begun]) if (each.threadId === threadId) forgetBegun(question);
});

const hasAnswers = ({ values, files }: Begun) =>
  files.length > 0 || [...values.values()].some(({ selected, text }) => selected.length > 0 || text.trim() !== '');

/** Those that their thread no longer asks: another device has answered or deleted them. They may come back. */
const withdrawn = new Set<string>();

export function noteAsked(question: string, isAsked: boolean): void {
  const answers = begun.get(question);
  if (withdrawn.has(question) === !isAsked || !answers) return;
  if (isAsked) withdrawn.delete(question);
  else withdrawn.add(question);
  keep(question, answers);
}

const placeOf = (question: string) => `answers ${question}`;

/** Keeps them with the other words that a person has begun, which outlive the app. What has yet to be taken up is kept elsewhere. */
function keep(question: string, answers: Begun): void {
  const { threadId, step, values, files, owners, onTaken } = answers;
  const at = placeOf(question);
  if (withdrawn.has(question) || onTaken || !hasAnswers(answers)) return endWords(at);
  const owned = files.map((file) => [file.sent?.id, owners.get(markOf(file))]);
  writeWords({ at, threadId }, { text: '', files, more: { step, values: [...values], owners: owned } });
}

/** What a former run of the app has kept. */
function keptAnswers(question: string): Begun | undefined {
  const { threadId = null, files: stored = [], more } = wordsAt(placeOf(question)) ?? {};
  if (!more) return undefined;
  const files = stored.flatMap(({ sent, face }) => (sent ? [draftOfSent(sent, face)] : []));
  const owners = new Map(more.owners as [string, string][]);
  return {
    threadId,
    step: Number(more.step),
    values: new Map(more.values as [string, FormValue][]),
    files,
    owners: new Map(files.map((file) => [markOf(file), owners.get(file.sent?.id ?? '') ?? ''])),
  };
}

/** Whether the person is answering it. */
export function isBeingAnswered(question: string): boolean {
  const answers = begun.get(question);
  return answers !== undefined && hasAnswers(answers);
}

export const begunAnswers = (question: string | undefined) =>
  question === undefined ? undefined : (begun.get(question) ?? keptAnswers(question));

export function noteBegun(question: string, answers: Begun): void {
  begun.delete(question);
  begun.set(question, answers);
  keep(question, answers);
  const [oldest] = begun.keys();
  if (begun.size > MOST && oldest !== undefined) forgetBegun(oldest);
}

/** Puts answers back that could not be sent. What the person has answered since then stays. */
export function returnAnswers(question: string, answers: Required<Begun>): void {
  const since = begun.get(question);
  noteBegun(question, {
    ...answers,
    step: since?.step ?? answers.step,
    values: new Map([...answers.values, ...(since?.values ?? [])]),
    files: [...answers.files, ...(since?.files ?? [])],
    owners: new Map([...answers.owners, ...(since?.owners ?? [])]),
    onTaken() {
      since?.onTaken?.();
      answers.onTaken();
    },
  });
  returnsTo.set((all) => new Map(all).set(question, (all.get(question) ?? 0) + 1));
}

export function forgetBegun(question: string): void {
  begun.get(question)?.files.forEach(deleteCopies);
  begun.delete(question);
  withdrawn.delete(question);
  endWords(placeOf(question));
}
