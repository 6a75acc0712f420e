import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';

/** What is on screen of the replies being written: a stop keeps exactly the text that the person saw. */
const MOST_REPLIES = 8;

const shown = new Map<string, string>();
forgetOnSignOut('shown replies', () => shown.clear());

export function noteShownText(replyId: string, text: string): void {
  shown.delete(replyId);
  shown.set(replyId, text);
  dropOldest(shown, MOST_REPLIES);
}

export const forgetShownText = (replyId: string): void => void shown.delete(replyId);

export const shownTextOf = (replyId: string) => shown.get(replyId);
