import { usePathname } from 'expo-router';
import { useEffect } from 'react';

import { useStore } from '@/foundation/store';

import type { Shell } from './shell';

/** In milliseconds: a sheet that has gone needs this long before the screen beneath can go on. */
const AFTER_SHEET_MS = 450;
/** The thread list may still be on its way out. */
const LOOK_AGAIN_MS = 50;
/** An older wish has been overtaken. */
const FRESH_MS = 3000;

/** Focuses the composer when that was asked for, once nothing lies over the chat any more. */
export function useFocusAfterSheet({ focusAsked, focusComposer, isChatFree }: Shell): void {
  const askedAt = useStore(focusAsked);
  const isHome = usePathname() === '/';
  useEffect(() => {
    if (askedAt === null || !isHome) return;
    const look = () => {
      const isFresh = performance.now() - askedAt <= FRESH_MS;
      if (isFresh && !isChatFree()) {
        wait = setTimeout(look, LOOK_AGAIN_MS);
        return;
      }
      focusAsked.set(null);
      if (isFresh) focusComposer();
    };
    let wait = setTimeout(look, AFTER_SHEET_MS);
    return () => clearTimeout(wait);
  }, [focusAsked, askedAt, isHome, focusComposer, isChatFree]);
}
