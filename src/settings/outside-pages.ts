import { helpOrigin, webOrigin } from '@/foundation/build-settings';
import { tellFailure } from '@/foundation/tell-failure';
import { openBrowserPage } from '@/platform/browser-session';

export const SUPPORT_URL = `${helpOrigin}/support`;

const open = (url: string, controlsColor: string, failed: string) =>
  void openBrowserPage(url, { controlsColor, dismissButton: 'done' }).catch(() =>
    tellFailure(failed, 'Something went wrong. Try again in a moment.'),
  );

/** The colour is that of the browser's own buttons. */
export const openSupport = (controlsColor: string) => open(SUPPORT_URL, controlsColor, "Couldn't open support");

export const openWebApp = (controlsColor: string) => open(webOrigin, controlsColor, "Couldn't open Korvu on the web");
