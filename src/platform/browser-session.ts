import { makeRedirectUri } from 'expo-auth-session';
import * as WebBrowser from 'expo-web-browser';
import { Platform } from 'react-native';

import { appState } from './app-state';

export interface BrowserPageLook {
  /** Of the browser's own buttons. */
  controlsColor: string;
  /** What an iPhone's button says that leads back. */
  dismissButton?: 'close' | 'done';
}

/** Ends a sign-in that a browser window has left pending. */
export const completePendingSession = () => void WebBrowser.maybeCompleteAuthSession();

/** Has Android start its browser ahead of a sign-in, and let go of it again. Elsewhere there is nothing to do. */
export const warmUpBrowser = () => void WebBrowser.warmUpAsync().catch(() => {});
export const coolDownBrowser = () => void WebBrowser.coolDownAsync().catch(() => {});

/** Where the sign-in page of an outside account leads back to. */
export const signInReturnAddress = () => makeRedirectUri({ path: 'sso-callback' });

/**
 * Shows the sign-in page of an outside account. True when it has led back to `returnTo`, false when the person has closed
 * it.
 */
export async function openSignInPage(url: string, returnTo: string): Promise<boolean> {
  return (await WebBrowser.openAuthSessionAsync(url, returnTo)).type === 'success';
}

/**
 * Safari opens a window only in a press itself, and never once the address of its page has been asked for. So the window
 * is opened first. Gives the options that bring the page there, and what closes the window if none came.
 */
export const readySignInWindow = (): { options: object; close: () => void } => ({ options: {}, close: () => {} });

/** Brings a sign-in page to the front that is still open. On phones it lies over the app by itself. */
export const raiseSignInPage = () => {};

/** Shows a web page over the app, until the person is back. Rejects when it can't be shown. */
export async function openBrowserPage(url: string, { controlsColor, dismissButton = 'close' }: BrowserPageLook): Promise<void> {
  // iPhones show the page within the app, and say when it is closed. On Android it is another app: this one wakes up again.
  const comeBack = Platform.OS === 'android' ? nextReturn() : undefined;
  try {
    await WebBrowser.openBrowserAsync(url, { controlsColor, dismissButtonStyle: dismissButton });
  } catch (error) {
    comeBack?.stop();
    throw error;
  }
  await comeBack?.reached;
}

function nextReturn() {
  let stop = () => {};
  const reached = new Promise<void>((resolve) => {
    stop = appState.subscribe((state) => {
      if (state !== 'active') return;
      stop();
      resolve();
    });
  });
  return { reached, stop: () => stop() };
}
