import { deleteCopies } from '@/attachments/attachment-list';
import type { DraftAttachment } from '@/attachments/draft-attachment';
import { forgetOnSignOut } from '@/foundation/forget-user';

import type { FormValues } from './form-values';

interface Begun {
  step: number;
  values: FormValues;
  /** Those that are ready to be sent. */
  files: readonly DraftAttachment[];
  /** By the address of a file, the question that it answers. */
  owners: ReadonlyMap<string, string>;
}

const MOST = 20;

/** By the message that asks. People look things up in other chats before they answer, and come back. */
const begun = new Map<string, Begun>();
forgetOnSignOut('answers that were begun', () => [...begun.keys()].forEach(forgetBegun));

export const begunAnswers = (messageId: string | undefined) => (messageId === undefined ? undefined : begun.get(messageId));

export function noteBegun(messageId: string, answers: Begun): void {
  begun.delete(messageId);
  begun.set(messageId, answers);
  const [oldest] = begun.keys();
  if (begun.size > MOST && oldest !== undefined) forgetBegun(oldest);
}

export function forgetBegun(messageId: string): void {
  begun.get(messageId)?.files.forEach(deleteCopies);
  begun.delete(messageId);
}
