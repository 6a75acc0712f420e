import { BASE_USAGE, type Offer } from './offers';

export const MAIN_PLAN_IDS = ['brenn', 'quask', 'dorrin'] as const;

/** The two sizes of the top tier, as far as they are on sale. */
export interface VelmarPair {
  standard: Offer | null;
  max: Offer | null;
}

export type VelmarSize = 'velmar' | 'velmar_max';

/** How the plans stand on their cards. */
interface PlanLineup {
  main: readonly Offer[];
  /** The main plan that is put forward. */
  featuredId: string | null;
  velmar: VelmarPair | null;
  velmarDefault: VelmarSize;
  /** The way to the plan without charge is to cancel. */
  tolviByCancelling: boolean;
}

const isSettled = ({ action: { kind } }: Offer) => kind !== 'waiting' && kind !== 'none';

/** The next one up. Nothing for those who have the best of the main plans, or more. */
export function featuredPlanIdOf(offers: readonly Offer[]): string | null {
  const current = offers.find(({ action }) => action.kind === 'current')?.id;
  if (current === undefined) return offers.some(isSettled) ? null : 'quask';
  if (current === 'tolvi') return 'quask';
  const place = MAIN_PLAN_IDS.findIndex((id) => id === current);
  return place < 0 ? null : (MAIN_PLAN_IDS[place + 1] ?? null);
}

export function planLineupOf(offers: readonly Offer[]): PlanLineup {
  const byId = new Map(offers.map((offer) => [offer.id, offer]));
  const main = MAIN_PLAN_IDS.flatMap((id) => byId.get(id) ?? []);
  const featured = featuredPlanIdOf(offers);
  const standard = byId.get('velmar') ?? null;
  const max = byId.get('velmar_max') ?? null;
  return {
    main,
    featuredId: main.some(({ id }) => id === featured) ? featured : null,
    velmar: standard || max ? { standard, max } : null,
    velmarDefault: !standard || max?.action.kind === 'current' ? 'velmar_max' : 'velmar',
    tolviByCancelling: offers.some(isSettled) && byId.get('tolvi')?.action.kind === 'none',
  };
}

/** Such as "2.4× Brenn usage". */
export const usageLineOf = ({ usageLabel, multipleLabel }: Offer): string =>
  usageLabel === BASE_USAGE || !multipleLabel ? usageLabel : `${multipleLabel} usage`;
