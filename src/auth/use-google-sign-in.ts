import { useSSO } from '@clerk/expo/experimental';
import { useEffect } from 'react';

import { coolDownBrowser, readySignInWindow, warmUpBrowser } from '@/platform/browser-session';

import { signInWithGoogle } from './google-sign-in';

/** The Google sign-in as a step, with the browser kept ready while its screen stands. */
export function useGoogleSignIn() {
  // Not the hook of the kit's root: that one would leave the new session inactive, and the person signed out.
  const { startSSOFlow } = useSSO();
  useEffect(() => {
    warmUpBrowser();
    return coolDownBrowser;
  }, []);
  const start = async () => {
    const { options, close } = readySignInWindow();
    return signInWithGoogle((wishes) => startSSOFlow({ ...wishes, authSessionOptions: options })).finally(close);
  };
  return { start };
}
