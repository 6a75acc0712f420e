import { useMemo } from 'react';

import { useLateWords } from '@/foundation/backend/use-late-words';
import { useSteadyCallback } from '@/platform/steady-callback';

import type { BillingState } from '../billing-record';
import { buildOffers, type CurrentPlan, type Offer } from '../plans/offers';
import { currentPlanIdOf } from '../plans/plan-ids';
import { useUsageCatalog } from '../plans/use-usage-catalog';
import { usePlanProducts } from './plan-products';
import { usePlanChange } from './use-plan-change';

const currentPlanOf = (billing: BillingState, isLate: boolean): CurrentPlan =>
  billing.status === 'ready'
    ? { known: true, id: currentPlanIdOf(billing) }
    : { known: false, waiting: billing.status === 'loading' && !isLate };

/** The plans with what the person can do about each, and the way to do it. */
export function usePlanShop(billing: BillingState) {
  const catalog = useUsageCatalog();
  const products = usePlanProducts(billing);
  const { busy, choose } = usePlanChange(billing.status === 'ready' ? billing : null);
  // What keeps the plans from being sold is said once, and not by a spinner on each.
  const isLate = useLateWords(billing.status === 'loading') !== null;
  const offers = useMemo(
    () => buildOffers(catalog, products, currentPlanOf(billing, isLate)),
    [billing, catalog, isLate, products],
  );
  const actionNow = useSteadyCallback((planId: string) => offers.find(({ id }) => id === planId)?.action);
  const buy = useSteadyCallback(({ id, name, priceUsd, action }: Offer) => {
    if (action.kind !== 'move') return;
    choose({ id, name, priceUsd }, () => {
      const now = actionNow(id);
      if (now?.kind === 'current' || now?.kind === 'scheduled') return null;
      return now?.kind === 'move' ? now.change : action.change;
    });
  });
  return { catalog, offers, busyId: busy, buy };
}
