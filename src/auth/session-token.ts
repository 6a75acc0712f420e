import { getClerkInstance } from '@clerk/expo';

/** The signed-in person's token for the backend, for calls that don't go through its client. Null without a session. */
export const sessionToken = async (): Promise<string | null> =>
  (await getClerkInstance()?.session?.getToken({ template: 'convex' })) ?? null;
