import { v } from 'convex/values';

import { action, backstage, query } from '../backend/functions';
import { accountOf, addExtraUsage, changeAccount, FREE, planFrom, recordOf } from '../billing/account';

const DAY = 86_400_000;

export const get = query({}, ({ db, account }) => recordOf(db, account));

/** Asks the provider, after which the account is known. */
export const refresh = action({}, ({ transact }) =>
  transact(({ db, account }) => {
    if (accountOf(db, account).status === 'unknown') changeAccount(db, account, { status: 'ready' });
    return recordOf(db, account);
  }),
);

const STANDINGS = {
  /** The plan without charge, counted in messages or by the week. */
  tolvi: () => FREE,
  tolviWeek: () => ({ ...FREE, countsWeek: true }),
  active: (plan: Plan) => ({ ...FREE, plan }),
  trial: (plan: Plan) => ({ ...FREE, plan: { ...plan, status: 'trialing' as const, trialEndsAt: Date.now() + 5 * DAY } }),
  pastDue: (plan: Plan) => ({ ...FREE, plan: { ...plan, status: 'past_due' as const } }),
  canceling: (plan: Plan) => ({ ...FREE, plan: { ...plan, canceledAt: Date.now() } }),
  /** Usage that is paid for without a plan. */
  granted: () => ({ ...FREE, grant: 'usage' as const }),
  unlimited: (plan: Plan) => ({ ...FREE, plan, grant: 'unlimited' as const }),
  /** The provider has not been asked yet. */
  unknown: (plan: Plan) => ({ ...FREE, plan, status: 'unknown' as const }),
  disabled: () => ({ ...FREE, status: 'disabled' as const }),
};

type Plan = ReturnType<typeof planFrom>;

/** Puts the account where a test wants it. `block` is the limit that stops it, `warnAt` the share of the week that it is warned at. */
export const stand = backstage(
  {
    standing: v.string(),
    plan: v.optional(v.string()),
    card: v.optional(v.boolean()),
    past: v.optional(v.boolean()),
    block: v.optional(v.string()),
    warnAt: v.optional(v.number()),
    extra: v.optional(v.number()),
  },
  ({ db, account }, { standing, plan = 'brenn', card = standing !== 'tolvi', past = false, block = null, warnAt, extra = 0 }) => {
    const make = STANDINGS[standing as keyof typeof STANDINGS];
    if (!make) throw new Error(`A standing is one of ${Object.keys(STANDINGS).join(', ')}.`);
    const warning = warnAt === undefined ? null : { pot: 'weekly', threshold: warnAt };
    changeAccount(db, account, { ...make(planFrom(plan, Date.now() + 12 * DAY)), hasCard: card, hasPast: past, block, warning, extraAdded: 0 });
    if (extra > 0) addExtraUsage(db, account, extra);
  },
);
