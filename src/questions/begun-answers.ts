import { whenShut } from '@/app-state/closing-with-lock';
import { deleteCopies } from '@/attachments/attachment-list';
import type { DraftAttachment } from '@/attachments/draft-attachment';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';
import { askBeforeClosing } from '@/platform/hold-page';

import type { FormValues } from './form-values';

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
  if (isAsked) withdrawn.delete(question);
  else if (begun.has(question)) withdrawn.add(question);
}

// What has yet to be taken up is kept elsewhere.
const wouldLose = ([question, each]: [string, Begun]) => !withdrawn.has(question) && !each.onTaken && hasAnswers(each);
askBeforeClosing(() => [...begun].some(wouldLose));

/** Whether the person is answering it. */
export function isBeingAnswered(question: string): boolean {
  const answers = begun.get(question);
  return answers !== undefined && hasAnswers(answers);
}

export const begunAnswers = (question: string | undefined) => (question === undefined ? undefined : begun.get(question));

export function noteBegun(question: string, answers: Begun): void {
  begun.delete(question);
  begun.set(question, answers);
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
}
