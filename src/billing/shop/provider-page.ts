import { agreesTo } from '@/controls/agrees-to';
import { succeed } from '@/foundation/haptics';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { BlockedWindow } from '@/platform/blocked-window';
import { openBrowserPage, type BrowserPageLook } from '@/platform/browser-session';

import { billingSignature, type Signature } from './billing-signature';
import type { Client } from './provider';
import { changeSince, checkAgainLater, pollForChange } from './watch-change';

interface Visit {
  url: string;
  /** The signature of the billing record from before. */
  before: string;
  /** Gives that signature: of the whole record, unless only one kind of change counts. */
  signatureOf?: Signature;
  /** Looks out for the change while the page is open. */
  closeOnChange?: boolean;
  /** Of the browser's own buttons. */
  controlsColor: string;
}

/** "unseen" when the page wasn't shown. */
type Visited = 'changed' | 'unchanged' | 'unseen';

let isPageOpen = false;
// Who is asked before it opens may leave without an answer, and nobody else waits for that.
forgetOnSignOut('billing page', () => void (isPageOpen = false));

/**
 * Shows a page of the billing provider until the person is back, and has every screen learn what they did there. Gives
 * whether that has changed anything yet.
 */
export async function visitProviderPage(
  client: Client,
  { url, before, signatureOf = billingSignature, closeOnChange = false, controlsColor }: Visit,
): Promise<Visited> {
  if (isPageOpen) return 'unseen';
  isPageOpen = true;
  let isNoticed = false;
  const notice = () => {
    isNoticed = true;
    succeed();
  };
  const stopPolling = closeOnChange ? pollForChange(client, before, signatureOf, notice) : undefined;
  try {
    if (!(await show(url, { controlsColor }))) return 'unseen';
  } finally {
    isPageOpen = false;
    stopPolling?.();
  }
  // What was noticed may have been an older change than the one that the person has just made.
  if ((await changeSince(client, before, signatureOf)) === 'made' || isNoticed) return 'changed';
  void checkAgainLater(client, before, signatureOf);
  return 'unchanged';
}

/** False when the person doesn't want the page after all. */
async function show(url: string, look: BrowserPageLook): Promise<boolean> {
  try {
    await openBrowserPage(url, look);
  } catch (error) {
    if (!(error instanceof BlockedWindow)) throw error;
    // The press was too long ago for the browser, so it takes another.
    const isWanted = await agreesTo('Open page', 'Ready to continue', 'The billing page opens in a new window.', {
      isDestructive: false,
    });
    if (isWanted) await openBrowserPage(url, look);
    return isWanted;
  }
  return true;
}
