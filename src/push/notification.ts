import type { Payload } from '@/platform/notifications';

/** The thread that a tap on a notification opens. Those of code sessions open none. */
export function threadOf({ kind, threadId }: Payload): string | null {
  return kind !== 'code' && typeof threadId === 'string' ? threadId : null;
}
