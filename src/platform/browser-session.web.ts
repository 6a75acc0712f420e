import { makeRedirectUri } from 'expo-auth-session';
import * as WebBrowser from 'expo-web-browser';

import type { openBrowserPage as phone, openSignInPage as phoneSignIn } from './browser-session';

export const completePendingSession = () => void WebBrowser.maybeCompleteAuthSession();

export const warmUpBrowser = () => {};
export const coolDownBrowser = () => {};

export const signInReturnAddress = () => makeRedirectUri({ path: 'sso-callback' });

export const openSignInPage = (async (url, returnTo) => {
  // A window that is still open from before would keep this one from opening.
  WebBrowser.dismissAuthSession();
  return (await WebBrowser.openAuthSessionAsync(url, returnTo)).type === 'success';
}) satisfies typeof phoneSignIn;

const LOOK_EVERY_MS = 500;
const SIZE = 'popup,width=500,height=650';

/** The page has a window of its own, beside this one. */
export const openBrowserPage = (async (url) => {
  const page = window.open(url, '_blank', SIZE);
  if (!page) throw new Error('The browser has blocked the window.');
  await new Promise<void>((resolve) => {
    const settle = () => {
      clearInterval(timer);
      window.removeEventListener('focus', settle);
      resolve();
    };
    // A site may cut the tie to this window, and then passes for closed while the person is still there.
    const timer = setInterval(() => page.closed && document.hasFocus() && settle(), LOOK_EVERY_MS);
    window.addEventListener('focus', settle);
  });
}) satisfies typeof phone;
