import { forgetOnSignOut } from '@/foundation/forget-user';

interface Awaited {
  threadId: string;
  /** Settles once the client has it, and never fails. */
  sending: Promise<void>;
  /** Tells whether the backend has taken all values. */
  saving?: Promise<boolean>;
}

/**
 * By reply, what was set in its blocks, and its stop, until the line carries. No message of the thread may overtake it: the
 * reply to that is written with the values in mind.
 */
export const awaitedValues = new Map<string, Awaited>();
forgetOnSignOut('values that wait for a connection', () => awaitedValues.clear());

export const sendingIn = (threadId: string) => [...awaitedValues.values()].find((each) => each.threadId === threadId)?.sending;
