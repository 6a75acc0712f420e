import { normalizeForSearch } from './search-text';

const BREAKS = /[\s\-_./\\:+,()[\]]+/g;

/** A text as it is compared: its words, and all of them without the spaces between. */
export interface Searchable {
  flat: string;
  tight: string;
}

export function searchable(text: string): Searchable {
  // Names are lowered alike in every language.
  const flat = normalizeForSearch(text.toLowerCase()).replace(BREAKS, ' ').trim();
  return { flat, tight: flat.replaceAll(' ', '') };
}

/** How well a text answers a query, from 0 for not at all to 100 for being the same. */
export const scoreText = (text: string, query: string): number => scoreSearchable(searchable(text), searchable(query));

/** The same for texts that are compared more than once. */
export function scoreSearchable(text: Searchable, query: Searchable): number {
  if (!text.flat || !query.flat) return 0;
  if (text.flat === query.flat) return 100;
  if (text.tight === query.tight) return 95;
  if (text.flat.startsWith(query.flat)) return 85;
  if (text.flat.includes(` ${query.flat}`)) return 70;
  if (text.tight.startsWith(query.tight)) return 60;
  if (text.flat.includes(query.flat)) return 45;
  if (text.tight.includes(query.tight)) return 35;
  const words = query.flat.split(' ');
  return words.length > 1 && words.every((word) => text.tight.includes(word)) ? 25 : 0;
}
