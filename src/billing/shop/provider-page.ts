import { openInPress } from '@/controls/open-in-press';
import { succeed } from '@/foundation/haptics';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { openBrowserPage } from '@/platform/browser-session';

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
    const isShown = await openInPress('billing', async () => {
      await openBrowserPage(url, { controlsColor });
      return true;
    });
    if (!isShown) return 'unseen';
  } finally {
    isPageOpen = false;
    stopPolling?.();
  }
  // What was noticed may have been an older change than the one that the person has just made.
  if ((await changeSince(client, before, signatureOf)) === 'made' || isNoticed) return 'changed';
  void checkAgainLater(client, before, signatureOf);
  return 'unchanged';
}
