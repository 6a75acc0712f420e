import { normalizeForSearch } from '@/foundation/search-text';

import type { StoreEntry } from './entries';

/** How well a name answers: at its beginning, at the beginning of a later word, or anywhere. */
function rankOf(name: string, first: string): number {
  if (name.startsWith(first)) return 0;
  for (let at = name.indexOf(first); at > 0; at = name.indexOf(first, at + 1)) if (/\s/.test(name.charAt(at - 1))) return 1;
  return 2;
}

const IN_WORDS = 3;

/** The entries that have every word of the query, those that have it in their name first. */
export function searchEntries(entries: readonly StoreEntry[], query: string): StoreEntry[] {
  const terms = normalizeForSearch(query).split(/\s+/).filter(Boolean);
  const [first] = terms;
  if (first === undefined) return [...entries];
  const ranks: StoreEntry[][] = [[], [], [], []];
  for (const entry of entries) {
    const name = normalizeForSearch(entry.name);
    const hasAll = (text: string) => terms.every((term) => text.includes(term));
    if (hasAll(name)) ranks[rankOf(name, first)]?.push(entry);
    else if (hasAll(normalizeForSearch(`${entry.name} ${entry.description} ${entry.author ?? ''}`))) ranks[IN_WORDS]?.push(entry);
  }
  return ranks.flat();
}
