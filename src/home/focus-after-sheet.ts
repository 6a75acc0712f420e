import { usePathname } from 'expo-router';
import { useEffect } from 'react';

import { useStore, type Store } from '@/foundation/store';

/** In milliseconds: a sheet that has gone needs this long before the screen beneath can go on. */
const AFTER_SHEET_MS = 450;
/** An older wish has been overtaken. */
const FRESH_MS = 3000;

/** Focuses the composer once no screen lies over the home screen any more. `asked` holds when that was asked for. */
export function useFocusAfterSheet(asked: Store<number | null>, focus: () => void): void {
  const askedAt = useStore(asked);
  const isHome = usePathname() === '/';
  useEffect(() => {
    if (askedAt === null || !isHome) return;
    const wait = setTimeout(() => {
      asked.set(null);
      if (Date.now() - askedAt <= FRESH_MS) focus();
    }, AFTER_SHEET_MS);
    return () => clearTimeout(wait);
  }, [asked, askedAt, isHome, focus]);
}
