/** What is on screen of the replies being written: a stop keeps exactly the text that the person saw. */
const MOST_REPLIES = 8;

const shown = new Map<string, string>();

export function noteShownText(replyId: string, text: string): void {
  shown.delete(replyId);
  shown.set(replyId, text);
  for (const oldest of shown.keys()) {
    if (shown.size <= MOST_REPLIES) break;
    shown.delete(oldest);
  }
}

export const forgetShownText = (replyId: string): void => void shown.delete(replyId);

export const shownTextOf = (replyId: string) => shown.get(replyId);
