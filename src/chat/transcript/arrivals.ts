import type { DrawnRow } from '@/thread-data/merge-rows';

/** Tells the rows that came while a transcript was open from those that it opened with. */
export interface Arrivals {
  /** The keys of the rows that count as there from the beginning. */
  keys: ReadonlySet<string>;
  /** The backend has answered. A list may open before that, with the phone's own copy. */
  answered: boolean;
  /** The keys of what the person sent meanwhile. */
  sent: ReadonlySet<string>;
}

export const openedWith = (rows: readonly DrawnRow[], fromCopy: boolean): Arrivals => ({
  keys: new Set(rows.map(({ key }) => key)),
  answered: !fromCopy,
  sent: new Set(),
});

/** Takes the rows of each drawing. The same record while it says the same. */
export function noteRows(arrivals: Arrivals, rows: readonly DrawnRow[], fromCopy: boolean): Arrivals {
  const { keys, answered, sent } = arrivals;
  if (answered) return arrivals;
  if (fromCopy) {
    const fresh = rows.filter(({ key }) => !keys.has(key) && !sent.has(key));
    return fresh.length > 0 ? { ...arrivals, sent: new Set([...sent, ...fresh.map(({ key }) => key)]) } : arrivals;
  }
  // What the backend adds to the copy was there before.
  const there = rows.filter(({ key, pending }) => !pending && !sent.has(key)).map(({ key }) => key);
  return { keys: new Set([...keys, ...there]), answered: true, sent };
}

export const arrivedSince = ({ keys }: Arrivals, { key, pending }: DrawnRow) => !keys.has(key) || pending !== undefined;
