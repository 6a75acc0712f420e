import { useAuth } from '@clerk/expo';
import { useConvex } from 'convex/react';
import { useEffect } from 'react';

import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore } from '@/foundation/store';

import type { BillingState } from '../billing-record';
import type { PlanProducts } from '../plans/offers';
import { billingSignature } from './billing-signature';
import { listProducts } from './provider';

/** What the provider listed last. */
interface Listed {
  /** Grows whenever that no longer holds: the screens that show it then load it anew. */
  round: number;
  /** The person and the billing record that it was made for. */
  key: string | null;
  /** Null when it couldn't be asked. */
  products: PlanProducts | null;
}

const listed = createStore<Listed>({ round: 0, key: null, products: null });

/** To be called after a purchase: the provider makes something else of each plan by now. */
export const forgetPlanProducts = (): void =>
  listed.set(({ round }) => ({ round: round + 1, key: null, products: null }));

forgetOnSignOut('plan products', forgetPlanProducts);

/** The provider's plans as they fit the billing record: undefined until it has answered, and null when it can't be asked. */
export function usePlanProducts(billing: BillingState): PlanProducts | null | undefined {
  const client = useConvex();
  const { userId } = useAuth();
  const { round, key, products } = useStore(listed);
  const own = userId && billing.status !== 'loading' ? `${userId} ${billingSignature(billing)}` : null;

  useEffect(() => {
    if (own === null) return;
    let isWanted = true;
    listProducts(client, "Couldn't load the plans")
      .then(
        (all) => new Map(all.map((product) => [product.id, product])),
        () => null,
      )
      .then((products) => {
        if (isWanted) listed.set((now) => (products || now.key !== own ? { ...now, key: own, products } : now));
      });
    return () => void (isWanted = false);
  }, [client, own, round]);

  return key === own ? products : undefined;
}
