import { usePathname } from 'expo-router';

import { openScreen } from '@/app-state/screens';

import { PLANS_ROUTE } from './routes';
import { useNearestNav } from './settings-nav';

/** Opens the plans: in the settings if one is there, otherwise in settings of their own. */
export function useOpenPlans(): () => void {
  const nav = useNearestNav();
  const pathname = usePathname();
  return () => {
    if (nav && pathname === '/settings') nav.push(PLANS_ROUTE);
    else openScreen('settings', { section: 'billing', page: PLANS_ROUTE });
  };
}
