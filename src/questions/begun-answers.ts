import { deleteCopies } from '@/attachments/attachment-list';
import type { DraftAttachment } from '@/attachments/draft-attachment';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { askBeforeClosing } from '@/platform/hold-page';

import type { FormValues } from './form-values';

interface Begun {
  step: number;
  values: FormValues;
  /** Those that are ready to be sent. */
  files: readonly DraftAttachment[];
  /** By the address of a file, the question that it answers. */
  owners: ReadonlyMap<string, string>;
  /** They have come back from a send. Called when they stand in their form. */
  onTaken?: () => void;
}

const MOST = 20;

/** By the question. People look things up in other chats before they answer, and come back. */
const begun = new Map<string, Begun>();
forgetOnSignOut('answers that were begun', () => [...begun.keys()].forEach(forgetBegun));

const hasAnswers = ({ values, files }: Begun) =>
  files.length > 0 || [...values.values()].some(({ selected, text }) => selected.length > 0 || text.trim() !== '');
askBeforeClosing(() => [...begun.values()].some(hasAnswers));

export const begunAnswers = (question: string | undefined) => (question === undefined ? undefined : begun.get(question));

export function noteBegun(question: string, answers: Begun): void {
  begun.delete(question);
  begun.set(question, answers);
  const [oldest] = begun.keys();
  if (begun.size > MOST && oldest !== undefined) forgetBegun(oldest);
}

export function forgetBegun(question: string): void {
  begun.get(question)?.files.forEach(deleteCopies);
  begun.delete(question);
}
