import { clamp } from '@/foundation/clamp';

import { limitsOf, type Billing } from '../billing-record';

/** Where a subscription stands. "canceling" runs to the end of its period. */
type PlanStanding = 'tolvi' | 'active' | 'canceling' | 'trial' | 'past-due';

/** What a plan gives, in dollars or in messages. Times are in milliseconds. */
export type PlanAllowance =
  | {
      kind: 'usage';
      unlimited: boolean;
      remainingPct: number;
      includedUsd: number;
      nextResetAt: number | null;
      interval: string | null;
    }
  | {
      kind: 'messages';
      remaining: number;
      included: number;
      used: number;
      remainingPct: number;
      nextResetAt: number;
      interval: string | null;
    };

export const onPaidPlan = ({ usage }: Billing): boolean => Boolean(usage);

export function planNameOf({ plan, usage }: Billing): string {
  if (plan) return plan.name ?? nameOfId(plan.id);
  return usage ? 'Paid' : 'Tolvi';
}

/** Such as "Velmar Max" for "velmar_max". */
export const nameOfId = (id: string): string =>
  id
    .split(/[_-]/)
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
    .join(' ');

export function planStanding({ plan, usage }: Billing): PlanStanding {
  if (!plan) return usage ? 'active' : 'tolvi';
  if (typeof plan.canceledAt === 'number') return 'canceling';
  if (plan.status === 'trialing') return 'trial';
  return plan.status === 'past_due' ? 'past-due' : 'active';
}

export function allowanceOf(billing: Billing): PlanAllowance {
  const { usage, tolviMessages } = billing;
  const weekly = limitsOf(billing)?.weekly;
  if (!usage && weekly) {
    return {
      kind: 'usage',
      unlimited: false,
      remainingPct: clamp(100 - weekly.usedPct, 0, 100),
      includedUsd: 0,
      nextResetAt: weekly.nextResetAt,
      interval: 'week',
    };
  }
  if (!tolviMessages) {
    return {
      kind: 'usage',
      unlimited: usage?.unlimited ?? false,
      remainingPct: usage?.remainingPct ?? 100,
      includedUsd: usage?.included ?? 0,
      nextResetAt: usage?.nextResetAt ?? null,
      interval: usage?.interval ?? null,
    };
  }
  const { remaining, included, used, nextResetAt, interval } = tolviMessages;
  return {
    kind: 'messages',
    remaining,
    included,
    used,
    remainingPct: included > 0 ? clamp((remaining / included) * 100, 0, 100) : 100,
    nextResetAt,
    interval: interval ?? null,
  };
}

/** The dollars that a plan includes; 0 where there is no such pool. */
export const planPoolOf = (allowance: PlanAllowance | null): number =>
  allowance?.kind === 'usage' && !allowance.unlimited ? Math.max(0, allowance.includedUsd) : 0;
