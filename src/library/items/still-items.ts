import { keyOf } from '@/attachments/library-api';

import type { LibraryItem } from '../item';

/**
 * A list for somebody who reads further down: what has come since, above the end of what was there, waits. What has gone
 * is gone.
 */
export function stillItems(shown: readonly LibraryItem[], items: readonly LibraryItem[]): readonly LibraryItem[] {
  const known = new Set(shown.map(keyOf));
  const last = items.findLastIndex((item) => known.has(keyOf(item)));
  return items.filter((item, index) => index > last || known.has(keyOf(item)));
}

/** Gives what is to be drawn of a list, each time that it is drawn. */
export function createStillList() {
  let last: { items: readonly LibraryItem[]; isAway: boolean } | undefined;
  let shown: readonly LibraryItem[] = [];
  return (items: readonly LibraryItem[], isAway: boolean): readonly LibraryItem[] => {
    if (last?.items === items && last.isAway === isAway) return shown;
    // Also when nothing waits the list stays the same one, so that nothing is dealt anew.
    const next = isAway ? stillItems(shown, items) : items;
    shown = next.length === items.length ? items : next;
    last = { items, isAway };
    return shown;
  };
}
