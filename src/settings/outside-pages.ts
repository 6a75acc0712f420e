import { TRY_AGAIN } from '@/foundation/backend/errors';
import { helpOrigin, webOrigin } from '@/foundation/build-settings';
import { tellFailure } from '@/foundation/tell-failure';
import { openBrowserPage } from '@/platform/browser-session';

const SUPPORT_URL = `${helpOrigin}/support`;

/** The colour is that of the browser's own buttons. `failed` is said when the page can't be shown. */
export const openOutsidePage = (url: string, controlsColor: string, failed: string) =>
  void openBrowserPage(url, { controlsColor, dismissButton: 'done' }).catch(() => tellFailure(failed, TRY_AGAIN));

export const openSupport = (controlsColor: string) => openOutsidePage(SUPPORT_URL, controlsColor, "Couldn't open support");

export const openWebApp = (controlsColor: string) => openOutsidePage(webOrigin, controlsColor, "Couldn't open Korvu on the web");
