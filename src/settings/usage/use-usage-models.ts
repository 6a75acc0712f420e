import { useMemo } from 'react';

import { isCatalogKey, useCatalog } from '@/models/catalog';
import { AUTO } from '@/models/model-choice';

/** The names of what serves requests without standing in the catalog. */
const FIXED: readonly [key: string, name: string][] = [
  ['Compact', 'Compaction'],
  ['Index', 'Memory index'],
  ['Fast', 'Free'],
  ['Basic', 'Fast'],
  ['Max', 'Heavy'],
  ['Image', 'Image'],
  [AUTO.key, AUTO.name],
];

/** Tells the name of a request's model. */
export function useUsageModels(): (key: string) => string {
  const { models } = useCatalog();
  return useMemo(() => {
    const names = new Map([...FIXED, ...models.map(({ key, name }) => [key, name] as const)]);
    return (key) => names.get(key) ?? (isCatalogKey(key) ? key.slice(key.indexOf('/') + 1) : key);
  }, [models]);
}
