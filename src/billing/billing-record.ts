import { action, query } from '@/foundation/backend/reference';

/** What the backend knows of a person's plan and use. Times are in milliseconds, money in US dollars. */
export interface Billing {
  /** "disabled" where billing is not set up, "unknown" while the backend has no data of this person. */
  status: 'ready' | 'disabled' | 'unknown';
  /** When the provider was asked last; 0 for never. */
  syncedAt: number;
  isPaid: boolean;
  plan: {
    id: string;
    name: string | null;
    /** "trialing" and "past_due" are told apart from the others. */
    status: string;
    /** Set once the plan is to end with its period. */
    canceledAt: number | null;
    periodEnd: number | null;
    trialEndsAt: number | null;
  } | null;
  /** What a paid plan gives; none on the free one. */
  usage: {
    unlimited: boolean;
    included: number;
    remainingPct: number;
    nextResetAt: number | null;
    interval: string | null;
  } | null;
  /** The messages of the free plan. */
  tolviMessages: {
    remaining: number;
    included: number;
    used: number;
    nextResetAt: number;
    interval: string;
  } | null;
  extraUsage: { included: number; used: number; balance: number };
  limits: Limits | null;
  products: readonly { id: string; isAddOn: boolean; status: string }[];
}

export interface Limits {
  planId: string;
  /** Why nothing can be sent now. */
  block: { reason: string; resetsAt: number | null } | null;
  session: { usedPct: number; nextResetAt: number } | null;
  weekly: { usedPct: number; nextResetAt: number } | null;
  uploads: { remaining: number; included: number; used: number; nextResetAt: number } | null;
  images: { included: number; used: number; nextResetAt: number } | null;
  warning: { pot: string; threshold: number; resetsAt: number | null } | null;
}

/** Nothing can be had beyond it. */
export const TOP_PLAN = 'velmar_max';

/** The record once there is one, or why there is none. */
export type BillingState = Billing | { status: 'loading' } | { status: 'unavailable' };

export const billingQuery = query('billing:get');
export const refreshBillingAction = action<Record<string, never>, Billing | null>('billing:refresh');

export const limitsOf = (billing: BillingState | null): Limits | null =>
  (billing && 'limits' in billing && billing.limits) || null;

/** Whether a limit that has stopped something lets it through by now. */
export function hasRoom({ block, uploads, images }: Limits, reason: string): boolean {
  if (reason === 'uploads_exhausted') return !uploads || uploads.remaining > 0;
  if (reason === 'images_exhausted') return !images || images.used < images.included;
  return block === null;
}
