import { whileHere } from '@/foundation/forget-user';

/**
 * The session's token is checked anew after a start and a long rest, which takes a moment. Without a line it goes on being
 * checked, and what waits for that waits as well.
 */
const LONGEST_WAIT_MS = 8000;

/** Lets calls wait until the backend knows who makes them. */
export function createSignInWait() {
  let isSignedIn = false;
  let isChecking = true;
  const waiting = new Set<() => void>();

  const forSignIn = () =>
    new Promise<void>((resolve, reject) => {
      const goOn = () => {
        clearInterval(timer);
        resolve();
      };
      const timer = setInterval(() => {
        if (isChecking) return;
        clearInterval(timer);
        waiting.delete(goOn);
        reject(new Error('Not authenticated'));
      }, LONGEST_WAIT_MS);
      waiting.add(goOn);
    });

  return {
    /** `checking` while the backend has neither confirmed nor refused the session. */
    note(signedIn: boolean, checking = false) {
      isSignedIn = signedIn;
      isChecking = checking;
      if (!signedIn) return;
      const all = [...waiting];
      waiting.clear();
      for (const goOn of all) goOn();
    },

    wait: () => (isSignedIn ? Promise.resolve() : whileHere(forSignIn())),

    /** Nobody tells of a sign-in any more: who still waits does so in vain. */
    end() {
      waiting.clear();
      isChecking = false;
    },
  };
}
