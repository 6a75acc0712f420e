import { Platform } from 'react-native';

import { scriptMachine } from '@/platform/script-machine';

/** Where `npm start` puts the service when no other port is asked for. */
const LOCAL_PORT = '4400';

/**
 * The address of the development machine's own service: the page's origin in a browser, and on a phone the
 * machine that the app's script came from.
 */
function localService(): string {
  if (Platform.OS === 'web') return typeof location === 'undefined' ? '' : location.origin;
  return `http://${scriptMachine() ?? 'localhost'}:${LOCAL_PORT}`;
}

/**
 * A build setting that is a path stands for the service that also serves the page. The sign-in kit takes a path as it
 * is in a browser, where it would load its script from a whole address by https alone.
 */
const resolved = (setting: string) =>
  setting.startsWith('/') && Platform.OS !== 'web' ? localService() + setting.replace(/\/$/, '') : setting;

const backend = process.env.EXPO_PUBLIC_CONVEX_URL ?? '';

/** Without a deployment of its own, a development build talks to the local service. */
const isLocal = backend === '/' || (__DEV__ && !backend);

/** The origin of the local service; nothing in a build that talks to a deployment. */
export const localOrigin = isLocal ? localService() : undefined;

/** The backend deployment URL; empty when the build was made without one. */
export const convexUrl = isLocal ? localService() : backend;

/** The local service's key names no real sign-in service: it only says "this very host". */
const LOCAL_KEY = 'pk_test_a29ydnUubG9jYWwk';

export const clerkPublishableKey = process.env.EXPO_PUBLIC_CLERK_PUBLISHABLE_KEY || (isLocal ? LOCAL_KEY : '');

/** Where the sign-in service is reached when not at its own address. */
export const clerkProxyUrl = resolved(process.env.EXPO_PUBLIC_CLERK_PROXY_URL || (isLocal ? '/auth' : '')) || undefined;

/** The service's web pages, for links that open outside the app. */
export const webOrigin = (process.env.EXPO_PUBLIC_WEB_ORIGIN || convexUrl).replace(/\/+$/, '');

/** Where the service writes the replies of locked threads. Their words go there, so it must be an https address. */
export const apiOrigin = (process.env.EXPO_PUBLIC_API_ORIGIN || webOrigin).replace(/\/$/, '');

/** The help site. */
export const helpOrigin = (process.env.EXPO_PUBLIC_HELP_ORIGIN || webOrigin).replace(/\/+$/, '');

/** Answers with a site's icon at `/ip3/HOST.ico`; empty where no such service is set. */
export const faviconOrigin = process.env.EXPO_PUBLIC_FAVICON_HOST
  ? `https://${process.env.EXPO_PUBLIC_FAVICON_HOST}`
  : isLocal
    ? localService()
    : '';

/** A service of placeholder pictures, for demo calls. */
export const placeholderPictures = process.env.EXPO_PUBLIC_PLACEHOLDER_PICTURES ?? '';
