import { limitsOf, type Billing } from '../billing-record';

/** From the plan without charge to the top. */
export const PLAN_ORDER = ['tolvi', 'brenn', 'quask', 'dorrin', 'velmar', 'velmar_max'] as const;

export type PlanId = (typeof PLAN_ORDER)[number];

export const isPlanId = (id: unknown): id is PlanId => PLAN_ORDER.some((known) => known === id);

/** -1 for what is no plan. */
export const planRank = (id: string | null | undefined): number => PLAN_ORDER.findIndex((known) => known === id);

const KB = 1024;
const MB = 1024 * KB;
const GB = 1024 * MB;

/** How much each plan's library may take. */
export const STORAGE_LIMIT_BYTES: Readonly<Record<PlanId, number>> = {
  tolvi: 300 * MB,
  brenn: GB,
  quask: 2.5 * GB,
  dorrin: 6 * GB,
  velmar: 20 * GB,
  velmar_max: 40 * GB,
};

export const storageLimitOf = (id: string): number => STORAGE_LIMIT_BYTES[isPlanId(id) ? id : 'tolvi'];

/** Such as "2.4 GB". */
export function formatStorage(bytes: number): string {
  if (bytes >= GB) {
    const size = bytes / GB;
    return `${size >= 10 || Number.isInteger(size) ? Math.round(size) : (Math.round(size * 10) / 10).toFixed(1)} GB`;
  }
  if (bytes >= MB) return `${Math.round(bytes / MB)} MB`;
  return bytes >= KB ? `${Math.round(bytes / KB)} KB` : `${bytes} B`;
}

/** The person's plan, or null when it can't be told. */
export function currentPlanIdOf(billing: Billing): PlanId | null {
  const limited = limitsOf(billing)?.planId;
  if (isPlanId(limited)) return limited;
  if (billing.plan?.id) return isPlanId(billing.plan.id) ? billing.plan.id : null;
  // What is paid for without a plan's record could be any.
  return billing.usage ? null : 'tolvi';
}
