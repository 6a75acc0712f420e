import { createJsonPref, personal } from '@/foundation/prefs';
import { record } from '@/foundation/readers';

/**
 * By thread, the recovery key of a lock that was made here, until its person has saved it: the app may be closed before the
 * backend has answered. It is sealed with the thread's own key, so nobody reads it who couldn't read the thread.
 */
export const unseenKeys = personal(
  createJsonPref<Readonly<Record<string, unknown>>>('unseen-recovery-keys', {}, (stored) => record(stored)),
);

export const keepUnseen = (threadId: string, sealed: string) => unseenKeys.set({ ...unseenKeys.get(), [threadId]: sealed });

export function endUnseen(threadId: string): void {
  const { [threadId]: ended, ...rest } = unseenKeys.get();
  if (ended !== undefined) unseenKeys.set(rest);
}
