const ACCENTS = /[\u0300-\u036f]/g;

/** A text as searches by name compare it: without capitals and accents. A Turkish phone has small letters of its own. */
export function normalizeForSearch(text: string): string {
  const lower = text.toLowerCase().replaceAll('ı', 'i');
  return typeof lower.normalize === 'function' ? lower.normalize('NFD').replace(ACCENTS, '') : lower;
}

/** What a search field asks for. Empty means that nobody is searching, whatever stands in the field. */
export const searchTerm = (query: string): string => normalizeForSearch(query).trim();
