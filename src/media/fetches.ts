import { createContext, useContext, useState } from 'react';

import { rememberedPicture } from './remembered-pictures';

/**
 * Off around what strangers may have written, and in locked threads: whoever keeps a thing on the web learns when it is
 * fetched, and reads the words that its address carries. There it waits for a press.
 */
export const FetchesContext = createContext(true);

/** The phone has it already, or the person has had it fetched before. */
export const isAtHand = (address: string) =>
  /^(data|blob|file|content|ph):/i.test(address) || rememberedPicture(address) !== undefined;

/** Whether a picture may load now, and what a press does that lets it. */
export function useFetches(address: string): [mayFetch: boolean, fetch: () => void] {
  const [wanted, setWanted] = useState<string>();
  const mayFetch = useContext(FetchesContext) || wanted === address || isAtHand(address);
  return [mayFetch, () => setWanted(address)];
}
