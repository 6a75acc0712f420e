import { usePathname } from 'expo-router';
import { useEffect, useRef } from 'react';

import { PAGE } from '@/app-state/shell-geometry';
import { useStore } from '@/foundation/store';

import type { Shell } from './shell';

/** In milliseconds: a sheet that has gone needs this long before the screen beneath can go on. */
const AFTER_SHEET_MS = 450;
/** An older wish has been overtaken. */
const FRESH_MS = 3000;

/**
 * Focuses the composer once nothing lies over the chat any more, be it a screen or the thread list on its way out.
 * `asked` holds when that was asked for.
 */
export function useFocusAfterSheet({ focusAsked: asked, focusComposer: focus, heading, page }: Shell): void {
  const askedAt = useStore(asked);
  const isHome = usePathname() === '/';
  const isListAway = [useStore(heading), useStore(page)].every((each) => each === PAGE.chat);
  const clearSince = useRef(0);
  useEffect(() => {
    clearSince.current = Date.now();
  }, [askedAt, isHome]);
  useEffect(() => {
    if (askedAt === null || !isHome || !isListAway) return;
    const wait = setTimeout(
      () => {
        asked.set(null);
        if (Date.now() - askedAt <= FRESH_MS) focus();
      },
      clearSince.current + AFTER_SHEET_MS - Date.now(),
    );
    return () => clearTimeout(wait);
  }, [asked, askedAt, isHome, isListAway, focus]);
}
