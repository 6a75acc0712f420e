import { getClerkInstance } from '@clerk/expo';

/** For code that runs outside of components; they follow `useAuth` instead. */
export function signedInUserId(): string | undefined {
  try {
    return getClerkInstance()?.user?.id;
  } catch {
    // The sign-in kit has not started.
    return undefined;
  }
}
