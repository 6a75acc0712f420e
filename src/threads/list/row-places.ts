import { HEADING, ROW } from '@/controls/list-metrics';

import type { ListItem } from './list-items';

/** Above and below the line under an empty project. */
export const EMPTY_FOLDER_PADDING = 8;

/**
 * The rows of a folded project that stay drawn. Whoever folds a project sees its own row, so the screen ends before the
 * others.
 */
const MOST_CLOSING = 40;

export interface Place {
  item: ListItem;
  /** In points, from the top of the rows. */
  top: number;
  height: number;
}

/** Every row's place. The rows are as high as their text, so that none needs to be drawn to know the others' places. */
export function placesOf(items: readonly ListItem[], fontScale: number): readonly Place[] {
  const places: Place[] = [];
  let top = 0;
  let closing = 0;
  for (const item of items) {
    const isClosed = item.kind === 'thread' && item.collapsed;
    closing = isClosed ? closing + 1 : 0;
    if (closing > MOST_CLOSING) continue;
    const height = isClosed ? 0 : openHeight(item, fontScale);
    places.push({ item, top, height });
    top += height;
  }
  return places;
}

export function openHeight(item: ListItem, fontScale: number): number {
  switch (item.kind) {
    case 'thread':
    case 'folder':
      return 2 * ROW.sidebarPadding + ROW.titleLine * fontScale;
    case 'heading':
      return (item.leading ? HEADING.top : HEADING.between) + HEADING.line * fontScale + HEADING.bottom;
    case 'empty-folder':
      return 2 * EMPTY_FOLDER_PADDING + ROW.metaLine * fontScale;
  }
}

export function endOf(places: readonly Place[]): number {
  const last = places.at(-1);
  return last ? last.top + last.height : 0;
}

/** The rows that lie between two heights, wholly or in part. */
export function placesBetween(places: readonly Place[], from: number, to: number): readonly Place[] {
  const firstFrom = (height: number) => {
    let low = 0;
    let high = places.length;
    while (low < high) {
      const middle = (low + high) >> 1;
      const { top, height: own } = places[middle]!;
      if (top + own < height) low = middle + 1;
      else high = middle;
    }
    return low;
  };
  return places.slice(firstFrom(from), firstFrom(to) + 1);
}
