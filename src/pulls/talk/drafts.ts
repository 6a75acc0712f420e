import { forgetOnSignOut } from '@/foundation/forget-user';

import type { CardRef } from '../records/calls';

/**
 * Comments that are being written. A sheet can go without being closed, as when the line to the computer is made anew:
 * its words wait here for the next one.
 */
const drafts = new Map<string, string>();

export const draftKey = ({ projectId, host = '', repository, number }: CardRef, threadId = '') =>
  JSON.stringify([projectId, host, repository, number, threadId]);

export const draftOf = (key: string) => drafts.get(key) ?? '';

export function keepDraft(key: string, text: string): void {
  if (text) drafts.set(key, text);
  else drafts.delete(key);
}

forgetOnSignOut('half-written comments', () => drafts.clear());
