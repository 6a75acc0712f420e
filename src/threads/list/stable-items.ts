import { useState } from 'react';

import type { ListItem } from './list-items';

/**
 * A list equal to the given one, with every item that did not change taken from the list before. A row is drawn anew
 * only for a new item.
 */
export function useStableItems(items: readonly ListItem[]): readonly ListItem[] {
  const [keepUnchanged] = useState(createKeeper);
  return keepUnchanged(items);
}

export function createKeeper() {
  let given: readonly ListItem[] = [];
  let result = given;
  return (items: readonly ListItem[]) => {
    if (items === given) return result;
    const known = new Map(result.map((item) => [item.key, item]));
    given = items;
    result = items.map((item) => {
      const former = known.get(item.key);
      return former && isSame(former, item) ? former : item;
    });
    return result;
  };
}

/** Items of one kind have the same fields. */
function isSame(one: ListItem, other: ListItem): boolean {
  if (one.kind !== other.kind) return false;
  for (const field in one) if (one[field as keyof ListItem] !== other[field as keyof ListItem]) return false;
  return true;
}
