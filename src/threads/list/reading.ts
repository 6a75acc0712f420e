import type { ListItem } from './list-items';
import { placesBetween, type Place } from './row-places';

/**
 * Keeps the rows that are read where they are while others above them come, go or rise to the top. Each row's place
 * counts from an origin, and that moves in their stead, together with the scroller.
 */
export function createReading() {
  let former: readonly Place[] = [];
  let found = '';
  let origin = 0;
  let scrolled = 0;
  let head = 0;
  return {
    scrolled: (offset: number) => void (scrolled = offset),
    /** The rows begin so far below the top of what is scrolled. */
    begins: (height: number) => void (head = height),
    /** In points, from the top of the rows. What `query` finds is another list. */
    originOf(places: readonly Place[], query: string): number {
      if (places === former) return origin;
      const moved = query === found ? movedBy(former, places, scrolled - head) : 0;
      origin = query === found ? origin + moved : 0;
      scrolled += moved;
      former = places;
      found = query;
      return origin;
    },
  };
}

/** More rows than any screen shows. */
const IN_VIEW = 3000;

/** How far the first row moves of those that begin to show at a height, and have not left their place themselves. */
function movedBy(former: readonly Place[], next: readonly Place[], height: number): number {
  if (height <= 0) return 0;
  for (const { item, top } of placesBetween(former, height + 1, height + IN_VIEW)) {
    const place = next.find((other) => other.item.key === item.key);
    if (place && isInOrder(item, place.item)) return place.top - top;
  }
  return 0;
}

const isInOrder = (one: ListItem, other: ListItem) =>
  one.kind !== 'thread' ||
  other.kind !== 'thread' ||
  (one.thread.updatedAt === other.thread.updatedAt &&
    one.thread.pinnedAt === other.thread.pinnedAt &&
    one.thread.folderId === other.thread.folderId);
