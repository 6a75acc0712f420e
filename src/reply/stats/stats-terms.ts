import { createContext, useMemo } from 'react';

import { allowanceOf, planPoolOf } from '@/billing/plans/standing';
import { useReadyBilling } from '@/billing/use-billing';
import { showStatsPref } from '@/app-state/transcript-prefs';
import { useStore } from '@/foundation/store';

import { useUsageMultiplier } from './usage-multiplier';

/** What turns the cost of a reply into a share of the person's plan. */
export interface StatsTerms {
  /** The plan's included usage. Null where there is no share to tell. */
  pool: number | null;
  multiplier: number;
}

/** Null while the person does not want to see stats. */
export const StatsTermsContext = createContext<StatsTerms | null>(null);

export function useStatsTerms(): StatsTerms | null {
  const areShown = useStore(showStatsPref);
  const billing = useReadyBilling();
  const pool = (billing && planPoolOf(allowanceOf(billing))) || null;
  const multiplier = useUsageMultiplier(areShown && pool !== null)?.multiplier ?? 1;
  // Every reply of the transcript reads them.
  return useMemo(() => (areShown ? { pool, multiplier } : null), [areShown, multiplier, pool]);
}
