import * as WebBrowser from 'expo-web-browser';

/** Ends a sign-in that a browser window has left pending. */
export const completePendingSession = () => void WebBrowser.maybeCompleteAuthSession();

/** Has Android start its browser ahead of a sign-in, and let go of it again. Elsewhere there is nothing to do. */
export const warmUpBrowser = () => void WebBrowser.warmUpAsync().catch(() => {});
export const coolDownBrowser = () => void WebBrowser.coolDownAsync().catch(() => {});
