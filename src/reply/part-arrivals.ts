import type { RenderItem } from './render-item';
import { CAUGHT_UP_FROM } from './reveal-state';

interface Arrival {
  /** The part came while the reply did. */
  arriving: boolean;
  /** Its words come before the person's eyes. */
  fresh: boolean;
}

/**
 * Tells, drawing by drawing, what of a reply was there when it came on screen and what arrived since. `length` is that of
 * its text so far.
 */
export function createPartArrivals() {
  const arrived = new Map<string, boolean>();
  let last: number | null = null;
  let freshFrom = 0;

  return (length: number, items: readonly RenderItem[], live: boolean): Arrival[] => {
    const isFirst = last === null;
    // A large jump was written while nobody looked.
    if (last === null || length - last > CAUGHT_UP_FROM) freshFrom = length;
    last = length;
    return items.map((item) => {
      const arriving = arrived.get(item.key) ?? (live && !isFirst);
      arrived.set(item.key, arriving);
      return { arriving, fresh: 'start' in item && item.start >= freshFrom };
    });
  };
}
