import { notifications, type Payload } from '@/platform/notifications';

/** The thread that a tap on a notification opens. Those of code sessions open none. */
export function threadOf({ kind, threadId }: Payload): string | null {
  return kind !== 'code' && typeof threadId === 'string' ? threadId : null;
}

/** What came in these threads, or all of it, leaves the lock screen: it shows words to whoever holds the phone. */
export function takeBackNotifications(threadIds?: readonly string[]): void {
  const isGone = (payload: Payload) => !threadIds || threadIds.includes(threadOf(payload) ?? '');
  notifications()
    ?.takeBack(isGone)
    .catch((error: unknown) => console.warn("[push] Couldn't take notifications back", error));
}
