import { useMemo } from 'react';

import type { MessageHooks } from '@/message/message';
import { useCatalog } from '@/models/catalog';

/**
 * Tells which models of the catalog paint pictures. The same test until the catalog changes, so that messages needn't be
 * read again. The catalog is followed only while it is wanted.
 */
export function useImagePainters(wanted: boolean): MessageHooks['paints'] {
  const { models } = useCatalog(wanted);
  const painters = wanted ? JSON.stringify(models.filter(({ image }) => image).map(({ key }) => key)) : '[]';
  return useMemo(() => {
    const keys = new Set(JSON.parse(painters) as string[]);
    return keys.size > 0 ? (model: string) => keys.has(model) : undefined;
  }, [painters]);
}
