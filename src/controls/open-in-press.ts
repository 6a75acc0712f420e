import { BlockedWindow } from '@/platform/blocked-window';

import { agreesTo } from './agrees-to';

/**
 * Opens a page of the browser whose address had to be asked for. By then the press may be too long ago for the browser,
 * which Safari always finds: so it takes another. Undefined when the person doesn't want the page after all.
 */
export async function openInPress<Result>(name: string, open: () => Promise<Result>): Promise<Result | undefined> {
  try {
    return await open();
  } catch (error) {
    if (!(error instanceof BlockedWindow)) throw error;
    const options = { isDestructive: false };
    const isWanted = await agreesTo('Open page', 'Ready to continue', `The ${name} page opens in a new window.`, options);
    return isWanted ? open() : undefined;
  }
}
