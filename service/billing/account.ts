import { table, type Reader, type Writer } from '../backend/tables';
import { uploadsToday } from '../chat/uploads';
import { pastRequests, type Past } from './ledger';
import { planNamed, poolOf, rankOf } from './plans';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const MONTH = 30 * DAY;

/** What the billing provider knows of an account. Money is in millionths of a dollar. */
type BillingAccount = {
  id: 'account';
  /** "unknown" until somebody asks the provider. */
  status: 'ready' | 'disabled' | 'unknown';
  /** Null on the plan without charge. */
  plan: { id: string; status: 'active' | 'trialing' | 'past_due'; canceledAt: number | null; periodEnd: number | null; trialEndsAt: number | null } | null;
  /** The plan that follows at the end of the period. */
  nextPlanId: string | null;
  hasCard: boolean;
  extraAdded: number;
  /** With the forty days of requests that lie behind some accounts. */
  hasPast: boolean;
  /** Usage without a limit, or paid for without a plan. */
  grant: 'unlimited' | 'usage' | null;
  /** The plan without charge counts a week's usage in place of messages. */
  countsWeek: boolean;
  block: string | null;
  warning: { pot: string; threshold: number } | null;
};

const accounts = table<BillingAccount>('billingAccounts');

const STARTED = Date.now();

export const FREE: BillingAccount = {
  id: 'account',
  status: 'ready',
  plan: null,
  nextPlanId: null,
  hasCard: false,
  extraAdded: 0,
  hasPast: false,
  grant: null,
  countsWeek: false,
  block: null,
  warning: null,
};

export const planFrom = (id: string, periodEnd: number) => ({ id, status: 'active' as const, canceledAt: null, periodEnd, trialEndsAt: null });

const DEMO: BillingAccount = { ...FREE, plan: planFrom('brenn', STARTED + 12 * DAY), hasCard: true, extraAdded: 20_000_000, hasPast: true };

const SEEDS: Record<string, BillingAccount | undefined> = { user_demo: DEMO, user_free: FREE };

/** Nobody else is billed, unless a test says so. */
export const accountOf = (db: Reader, account: string): BillingAccount => db.get(accounts, 'account') ?? SEEDS[account] ?? { ...FREE, status: 'disabled' };

const pays = ({ plan, grant }: BillingAccount) => plan !== null || grant !== null;

/** Whether what is for those who pay is refused. Who isn't billed has it, too. */
export function isFree(db: Reader, account: string): boolean {
  const state = accountOf(db, account);
  return state.status === 'ready' && !pays(state);
}

export const changeAccount = (db: Writer, account: string, fields: Partial<BillingAccount>): void =>
  db.replace(accounts, { ...accountOf(db, account), ...fields });

const PAST = pastRequests(STARTED);

export const pastOf = ({ hasPast }: BillingAccount): readonly Past[] => (hasPast ? PAST : []);

const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + amount, 0);

/** The pool of usage that was granted without a plan. */
const BASE = { multiple: 1 };

const dollars = (millionths: number) => millionths / 1_000_000;

/** The record as the app gets it. */
export function recordOf(db: Reader, account: string) {
  const state = accountOf(db, account);
  const { status, plan, grant, extraAdded } = state;
  const nothing = { status, syncedAt: 0, isPaid: false, plan: null, usage: null, tolviMessages: null, extraUsage: { included: 0, used: 0, balance: 0 }, limits: null, products: [] };
  if (status !== 'ready') return nothing;

  const past = pastOf(state);
  const extraUsed = sum(past.map(({ extra }) => extra));
  const isPaid = pays(state);
  const periodEnd = plan?.periodEnd ?? null;
  const pool = poolOf(planNamed(plan?.id) ?? BASE);
  const since = (periodEnd ?? STARTED + 12 * DAY) - MONTH;
  const used = sum(past.filter(({ createdAt }) => createdAt >= since).map(({ cost, extra }) => cost - extra));
  return {
    ...nothing,
    syncedAt: STARTED,
    isPaid,
    plan: plan && { ...plan, name: planNamed(plan.id)?.name ?? null },
    usage: isPaid
      ? { unlimited: grant === 'unlimited', included: dollars(pool), remainingPct: Math.max(0, 100 - (used / pool) * 100), nextResetAt: periodEnd, interval: 'month' }
      : null,
    tolviMessages: isPaid || state.countsWeek ? null : { remaining: 12, included: 20, used: 8, nextResetAt: endOfDay(), interval: 'day' },
    extraUsage: { included: dollars(extraAdded), used: dollars(extraUsed), balance: dollars(extraAdded - extraUsed) },
    limits: grant === 'unlimited' ? null : limitsOf(db, state, isPaid),
    products: [
      ...(plan ? [{ id: plan.id, isAddOn: false, status: plan.status }] : []),
      ...(state.nextPlanId ? [{ id: state.nextPlanId, isAddOn: false, status: 'scheduled' }] : []),
    ],
  };
}

const endOfDay = () => Math.ceil(Date.now() / DAY) * DAY;

/** Some of today's free uploads are gone when the day begins. */
const FREE_UPLOADS = 5;
const GONE = 3;

function limitsOf(db: Reader, { plan, countsWeek, block, warning }: BillingAccount, isPaid: boolean) {
  const nextResetAt = endOfDay();
  const weekEnd = STARTED + 4 * DAY + 3 * HOUR;
  const used = GONE + uploadsToday(db);
  return {
    planId: plan?.id ?? (isPaid ? 'granted' : 'tolvi'),
    block: block && { reason: block, resetsAt: block === 'session_exhausted' ? STARTED + 3 * HOUR : weekEnd },
    session: isPaid ? { usedPct: block === 'session_exhausted' ? 100 : 22, nextResetAt: STARTED + 3 * HOUR } : null,
    weekly: isPaid || countsWeek ? { usedPct: block === 'weekly_exhausted' || block === 'tolvi_exhausted' ? 100 : 48, nextResetAt: weekEnd } : null,
    uploads: isPaid ? null : { remaining: Math.max(0, FREE_UPLOADS - used), included: FREE_UPLOADS, used, nextResetAt },
    images: isPaid ? null : { included: 1, used: 0, nextResetAt },
    warning: warning && { ...warning, resetsAt: weekEnd },
  };
}

/** Moves the account to a plan: up at once, down when the period is over. */
export function takePlan(db: Writer, account: string, id: string): void {
  const { plan } = accountOf(db, account);
  if (id === plan?.id) changeAccount(db, account, { plan: { ...plan, canceledAt: null }, nextPlanId: null });
  else if (plan && rankOf(id) < rankOf(plan.id)) changeAccount(db, account, { plan: { ...plan, canceledAt: null }, nextPlanId: id });
  // Whoever has a plan with more is no longer stopped by a limit.
  else changeAccount(db, account, { status: 'ready', plan: planFrom(id, Date.now() + MONTH), nextPlanId: null, block: null, warning: null });
}

export function cancelPlan(db: Writer, account: string): void {
  const { plan } = accountOf(db, account);
  if (!plan) throw new Error('There is no subscription');
  changeAccount(db, account, { plan: { ...plan, canceledAt: Date.now() }, nextPlanId: null });
}

export const addExtraUsage = (db: Writer, account: string, wholeDollars: number): void =>
  changeAccount(db, account, { extraAdded: accountOf(db, account).extraAdded + wholeDollars * 1_000_000 });
