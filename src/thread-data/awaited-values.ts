import { forgetOnSignOut } from '@/foundation/forget-user';

/**
 * By reply, the saving of what was set in its blocks without a connection, or its stop. No message of the thread may
 * overtake it: the reply to that is written with the values in mind.
 */
export const awaitedValues = new Map<string, { threadId: string; saving: Promise<unknown> }>();
forgetOnSignOut('values that wait for a connection', () => awaitedValues.clear());

export const savingIn = (threadId: string) => [...awaitedValues.values()].find((each) => each.threadId === threadId)?.saving;
