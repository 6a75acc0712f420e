import { useEffect } from 'react';

import { placeNow } from '@/app-state/place';
import { openInPress } from '@/controls/open-in-press';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { succeed } from '@/foundation/haptics';
import { isSecurePage } from '@/foundation/secure-page';
import { createStore, useStore } from '@/foundation/store';
import { openSignInPage, raiseSignInPage, signInReturnAddress } from '@/platform/browser-session';

/** A sign-in at another service, which lasts as long as its page is open. */
interface SignIn {
  /** What is signed in to, such as "subscription:PROVIDER". */
  key: string;
  /** The page that was opened for it. */
  url?: string;
  /** It was seen to succeed. */
  isFinished: boolean;
  /** Whether the person is still where they asked for it. */
  isHere: () => boolean;
}

export const SIGN_IN_NOT_STARTED = "Couldn't start the sign-in. Try again.";

/** There is one browser, so a new sign-in takes the place of the one before. */
const pending = createStore<SignIn | null>(null);
forgetOnSignOut('sign-ins at other services', () => pending.set(null));

/**
 * Opens the page of a sign-in, unless the person has gone on before it is known. That it ends says nothing about how: what
 * it was for has to show that. `onFailure` hears of a page that couldn't be had or opened.
 */
export function startSignIn(key: string, getUrl: () => Promise<string>, onFailure: (error: unknown) => void): void {
  const current = pending.get();
  if (current?.key === key) {
    if (current.url) raiseSignInPage();
    else current.isHere = placeNow();
    return;
  }
  const signIn: SignIn = { key, isFinished: false, isHere: placeNow() };
  pending.set(signIn);
  void run(signIn, getUrl, onFailure);
}

async function run(signIn: SignIn, getUrl: () => Promise<string>, onFailure: (error: unknown) => void) {
  const isCurrent = () => pending.get() === signIn;
  try {
    const url = await getUrl();
    if (!isCurrent() || signIn.isFinished || !signIn.isHere()) return;
    if (!isSecurePage(url)) throw new Error(SIGN_IN_NOT_STARTED);
    signIn.url = url;
    await openInPress('sign-in', async () => void (isCurrent() && (await openSignInPage(url, signInReturnAddress()))));
  } catch (error) {
    if (isCurrent()) onFailure(error);
  } finally {
    if (isCurrent()) pending.set(null);
  }
}

/** Lets go of a sign-in that was started anew and goes on at another page than the one that is open. */
export function leaveOldPage(key: string, url: string): void {
  const signIn = pending.get();
  if (signIn?.key === key && signIn.url !== url) pending.set(null);
}

/** The key of the sign-in that is under way. */
export const usePendingSignIn = (): string | null => useStore(pending)?.key ?? null;

/** Gives the cue of success once what a sign-in was for is `done`. */
export function useSignInWatch(key: string | null, done: boolean): void {
  useEffect(() => {
    const signIn = pending.get();
    if (!done || key === null || signIn?.key !== key || signIn.isFinished) return;
    signIn.isFinished = true;
    succeed();
  }, [key, done]);
}
