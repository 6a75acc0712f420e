import { forgetOnSignOut } from '@/foundation/forget-user';

/**
 * The replies of locked threads are written on the phone. Their stream ids name one writing of a reply and never reach
 * the backend.
 */
const PREFIX = 'locked:';
const MOST_REPLIES = 500;

/** How often each reply was written again in this run of the app. */
const rewrites = new Map<string, number>();
forgetOnSignOut('rewritten locked replies', () => rewrites.clear());

export const lockedStreamOf = (replyId: string) => `${PREFIX}${rewrites.get(replyId) ?? 0}`;

export const isLockedStream = (streamId: string | null | undefined) => streamId?.startsWith(PREFIX) ?? false;

export function renewReply(replyId: string): void {
  if (rewrites.size >= MOST_REPLIES) rewrites.clear();
  rewrites.set(replyId, (rewrites.get(replyId) ?? 0) + 1);
}
