import { openScreen } from '@/app-state/screens';
import { routeOf, STORE_ROUTES } from '@/kit/pages/routes';
import { useOpenPlans } from '@/kit/pages/use-open-plans';

import type { StoreRoads } from './use-store-get';

const openPage = (name: string) => (entryId: string) =>
  openScreen('settings', { section: 'integrations', page: routeOf(name, entryId) });

const onOpen = openPage(STORE_ROUTES.listing);
const onAskKeys = openPage(STORE_ROUTES.keys);

/** Opens pages of the store from outside the settings. */
export const useListingRoads = (): StoreRoads => ({ onOpen, onAskKeys, onSeePlans: useOpenPlans() });
