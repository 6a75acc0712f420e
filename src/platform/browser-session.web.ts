import { makeRedirectUri } from 'expo-auth-session';
import * as WebBrowser from 'expo-web-browser';

import { BlockedWindow } from './blocked-window';
import type * as phone from './browser-session';

export const completePendingSession = () => void WebBrowser.maybeCompleteAuthSession();

export const warmUpBrowser = () => {};
export const coolDownBrowser = () => {};

export const signInReturnAddress = () => makeRedirectUri({ path: 'sso-callback' });

const SIZE = 'popup,width=500,height=650';

/** Each sign-in has a window with a name of its own: one that is just closing may still bear the last one. */
let signIns = 0;
const signInWindow = () => `sign-in-${signIns}`;

export const openSignInPage = (async (url, returnTo) => {
  // A window that is still open from before would keep this one from opening.
  WebBrowser.dismissAuthSession();
  signIns += 1;
  const session = await WebBrowser.openAuthSessionAsync(url, returnTo, { windowName: signInWindow() }).catch((error: unknown) => {
    throw (error as { code?: unknown }).code === 'ERR_WEB_BROWSER_BLOCKED' ? new BlockedWindow() : error;
  });
  return session.type === 'success';
}) satisfies typeof phone.openSignInPage;

export const readySignInWindow = (() => {
  WebBrowser.dismissAuthSession();
  signIns += 1;
  const page = window.open('', signInWindow(), SIZE);
  return { options: { windowName: signInWindow() }, close: () => void (page && isEmpty(page) && page.close()) };
}) satisfies typeof phone.readySignInWindow;

export const raiseSignInPage = (() => {
  const page = window.open('', signInWindow());
  if (!page) return;
  // It has just been closed, and the browser has made an empty one.
  if (isEmpty(page)) page.close();
  else page.focus();
}) satisfies typeof phone.raiseSignInPage;

function isEmpty(page: Window): boolean {
  try {
    return page.location.href === 'about:blank';
  } catch {
    // Only another site keeps its address to itself.
    return false;
  }
}

const LOOK_EVERY_MS = 500;

/** The page has a window of its own, beside this one. */
export const openBrowserPage = (async (url) => {
  const page = window.open(url, '_blank', SIZE);
  if (!page) throw new BlockedWindow();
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
}) satisfies typeof phone.openBrowserPage;
