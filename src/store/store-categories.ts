const STORE_CATEGORIES = [
  'Productivity',
  'Developer tools',
  'Data & analytics',
  'Docs & knowledge',
  'Communication',
  'Media & design',
  'Business & finance',
  'Search & web',
  'Everything else',
] as const;

type StoreCategory = (typeof STORE_CATEGORIES)[number];

interface Categorized {
  category?: string | null;
}

export const categoryOf = ({ category }: Categorized): StoreCategory =>
  STORE_CATEGORIES.find((known) => known === category) ?? 'Everything else';

/** The shelves that these entries fill, in the store's own order. */
export function shelvesOf(entries: readonly Categorized[]): StoreCategory[] {
  const filled = new Set(entries.map(categoryOf));
  return STORE_CATEGORIES.filter((category) => filled.has(category));
}
