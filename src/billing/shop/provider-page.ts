import { succeed } from '@/foundation/haptics';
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

let isPageOpen = false;

/**
 * Shows a page of the billing provider until the person is back, and has every screen learn what they did there. Gives
 * whether that has changed anything yet.
 */
export async function visitProviderPage(
  client: Client,
  { url, before, signatureOf = billingSignature, closeOnChange = false, controlsColor }: Visit,
): Promise<boolean> {
  if (isPageOpen) return false;
  isPageOpen = true;
  let isNoticed = false;
  const notice = () => {
    isNoticed = true;
    succeed();
  };
  const stopPolling = closeOnChange ? pollForChange(client, before, signatureOf, notice) : undefined;
  try {
    await openBrowserPage(url, { controlsColor });
  } finally {
    isPageOpen = false;
    stopPolling?.();
  }
  // What was noticed may have been an older change than the one that the person has just made.
  const isChanged = (await changeSince(client, before, signatureOf)) === 'made' || isNoticed;
  if (!isChanged) void checkAgainLater(client, before, signatureOf);
  return isChanged;
}
