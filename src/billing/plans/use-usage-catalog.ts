import { useLiveQuery } from '@/foundation/backend/live-query';

import { catalogQuery, FALLBACK_CATALOG, readCatalog, type UsageCatalog } from './catalog';

/** The last good one, for all screens. */
let latest: { answer: unknown; catalog: UsageCatalog } = { answer: undefined, catalog: FALLBACK_CATALOG };

function catalogOf(answer: unknown): UsageCatalog {
  if (answer !== latest.answer) {
    const catalog = readCatalog(answer);
    if (catalog) latest = { answer, catalog };
  }
  return latest.catalog;
}

/** The plans on sale; there is always something to show. */
export const useUsageCatalog = (): UsageCatalog => catalogOf(useLiveQuery(catalogQuery, {}));
