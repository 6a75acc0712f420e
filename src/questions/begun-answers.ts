import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';

import type { FormValues } from './form-values';

interface Begun {
  step: number;
  values: FormValues;
}

const MOST = 20;

/** By the message that asks. People look things up in other chats before they answer, and come back. */
const begun = new Map<string, Begun>();
forgetOnSignOut('answers that were begun', () => begun.clear());

export const begunAnswers = (messageId: string | undefined) => (messageId === undefined ? undefined : begun.get(messageId));

export function noteBegun(messageId: string, answers: Begun): void {
  begun.delete(messageId);
  begun.set(messageId, answers);
  dropOldest(begun, MOST);
}

export const forgetBegun = (messageId: string) => void begun.delete(messageId);
