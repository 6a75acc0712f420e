import type { CatalogPlan, UsageCatalog } from './catalog';
import { formatStorage, planRank, storageLimitOf } from './plan-ids';

export type PlanChange = 'upgrade' | 'downgrade' | 'renew';

/** What the person can do about a plan. */
export type OfferAction =
  /** "waiting" until it is known where the person stands, "none" when there is nothing to do. */
  | { kind: 'current' | 'scheduled' | 'waiting' | 'none' }
  | { kind: 'move'; change: PlanChange; label: string; hint: string; primary: boolean };

/** A plan as it is put up for sale. */
export interface Offer {
  id: string;
  name: string;
  priceUsd: number;
  priceLabel: string;
  usageLabel: string;
  multipleLabel: string | null;
  storageLabel: string;
  action: OfferAction;
}

/** A plan as the billing provider lists it. */
export interface PlanProduct {
  id: string;
  /** What the provider would make of choosing it. */
  scenario: Scenario | null;
  /** In US dollars. */
  monthlyPrice: number | null;
}

export const SCENARIOS = ['active', 'scheduled', 'new', 'renew', 'upgrade', 'downgrade', 'cancel'] as const;

export type Scenario = (typeof SCENARIOS)[number];

export type PlanProducts = ReadonlyMap<string, PlanProduct>;

export type CurrentPlan = { known: true; id: string | null } | { known: false; waiting: boolean };

type Plans = Pick<UsageCatalog, 'plans' | 'baselinePlanId'>;

const dollarsOf = (price: number) => `$${Number.isInteger(price) ? price : price.toFixed(2)}`;

/** The price in two parts, of which the second is drawn smaller. */
export const pricePartsOf = (price: number): { figure: string; per: string | null } =>
  price > 0 ? { figure: dollarsOf(price), per: '/mo' } : { figure: '$0', per: null };

export const priceLabelOf = (price: number): string => (price > 0 ? `${dollarsOf(price)}/mo` : 'Free');

const baselineNameOf = ({ plans, baselinePlanId }: Plans) =>
  plans.find(({ id }) => id === baselinePlanId)?.name ?? 'Brenn';

export const BASE_USAGE = 'Base usage';

export function usageLabelOf(plan: CatalogPlan, catalog: Plans): string {
  const multiple = multipleLabelOf(plan, catalog);
  if (multiple === null) return 'Limited usage';
  return plan.id === catalog.baselinePlanId ? BASE_USAGE : multiple;
}

/** Such as "2.4× Brenn". */
export const multipleLabelOf = ({ usageMultiple, usageMultipleLabel }: CatalogPlan, catalog: Plans): string | null =>
  usageMultiple === null || !usageMultipleLabel ? null : `${usageMultipleLabel} ${baselineNameOf(catalog)}`;

export const storageOf = ({ id, storageBytes }: Pick<CatalogPlan, 'id' | 'storageBytes'>): string =>
  formatStorage(storageBytes ?? storageLimitOf(id));

function move(change: PlanChange, { name }: CatalogPlan): OfferAction {
  const label = { upgrade: 'Upgrade', downgrade: 'Downgrade', renew: 'Renew' }[change];
  const hint = change === 'renew' ? `Renew ${name}` : `${label} to ${name}`;
  return { kind: 'move', change, label, hint, primary: change !== 'downgrade' };
}

export function offerActionFor(plan: CatalogPlan, currentId: string | null, scenario: Scenario | null): OfferAction {
  if (scenario === 'scheduled') return { kind: 'scheduled' };
  if (scenario === 'renew') return move('renew', plan);
  if (scenario === 'active' || plan.id === currentId) return { kind: 'current' };
  if (plan.id === 'tolvi') return { kind: 'none' };
  if (scenario === 'upgrade' || scenario === 'downgrade') return move(scenario, plan);
  return move(currentId !== null && planRank(plan.id) < planRank(currentId) ? 'downgrade' : 'upgrade', plan);
}

function actionNow(plan: CatalogPlan, current: CurrentPlan, scenario: Scenario | null | undefined): OfferAction {
  if (!current.known) return { kind: current.waiting ? 'waiting' : 'none' };
  const action = offerActionFor(plan, current.id, scenario ?? null);
  // Nobody agrees to a price that the shop may have raised.
  return scenario === undefined && action.kind === 'move' ? { kind: 'waiting' } : action;
}

/** `products` are undefined until the shop has answered. */
export function buildOffers(catalog: Plans, products: PlanProducts | null | undefined, current: CurrentPlan): Offer[] {
  return catalog.plans.map((plan) => {
    const product = products?.get(plan.id);
    const priceUsd = product?.monthlyPrice ?? plan.priceUsd;
    return {
      id: plan.id,
      name: plan.name,
      priceUsd,
      priceLabel: priceLabelOf(priceUsd),
      usageLabel: usageLabelOf(plan, catalog),
      multipleLabel: multipleLabelOf(plan, catalog),
      storageLabel: `${storageOf(plan)} storage`,
      action: actionNow(plan, current, products && (product?.scenario ?? null)),
    };
  });
}
