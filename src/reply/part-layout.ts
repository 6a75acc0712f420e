import { gapAbove } from './reply-parts';

import type { RenderItem } from './render-item';
import type { Fold } from './worked-fold';

interface PlacedPart {
  item: RenderItem;
  /** In points. */
  gap: number;
  /** It is put away with the work. */
  folded: boolean;
}

/** The row that stands for the work above the parts that are left. */
const WORKED_ROW: RenderItem = { type: 'run', key: 'worked', phases: [], live: false };

/** Places the parts of a reply under each other. A folded part keeps its place among the others while it closes. */
export function layOutParts(items: readonly RenderItem[], fold: Fold | null): PlacedPart[] {
  const parts: PlacedPart[] = [];
  let standing = fold ? WORKED_ROW : null;
  for (const item of items) {
    const folded = fold?.keys.has(item.key) ?? false;
    const above = folded ? (parts.at(-1)?.item ?? null) : standing;
    parts.push({ item, folded, gap: gapAbove(item, above) });
    if (!folded) standing = item;
  }
  return parts;
}
