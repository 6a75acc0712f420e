import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';

/**
 * Whether a thread has a lock, and whether that is open on this phone. Unknown as long as the phone has neither its
 * messages nor its place in the thread list. Only words of a plain thread may lie on the phone as they are.
 */
export type Lock = 'plain' | 'open' | 'shut' | 'unknown';

const nobodyKnows = (): Lock => 'unknown';

/** What the floors above know of locks. It is another function whenever some lock may have changed. */
export const lockJudge = createStore<(threadId: string) => Lock>(nobodyKnows);
// Words that are written down when their person leaves go by what was known until then.
forgetOnSignOut('what is known of locks', () => lockJudge.set(() => nobodyKnows), 'last');

export const judgedLock = (threadId: string | null | undefined): Lock => (threadId ? lockJudge.get()(threadId) : 'plain');
