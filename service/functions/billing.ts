import { v } from 'convex/values';

import { action, backstage, query } from '../backend/functions';
import { table, type Reader } from '../backend/tables';

/** Nobody pays here, unless a test says so. */
const NO_BILLING = {
  status: 'disabled',
  syncedAt: 0,
  isPaid: false,
  plan: null,
  usage: null,
  tolviMessages: null,
  extraUsage: { included: 0, used: 0, balance: 0 },
  limits: null,
  products: [],
};

const plans = table<{ id: 'plan'; included: number }>('plans');

function recordOf(db: Reader) {
  const plan = db.get(plans, 'plan');
  if (!plan) return NO_BILLING;
  return {
    ...NO_BILLING,
    status: 'ready',
    syncedAt: Date.now(),
    isPaid: true,
    plan: { id: 'plus', name: 'Plus', status: 'active', canceledAt: null, periodEnd: null, trialEndsAt: null },
    usage: { unlimited: false, included: plan.included, remainingPct: 80, nextResetAt: null, interval: 'month' },
  };
}

export const get = query({}, ({ db }) => recordOf(db));

export const refresh = action({}, ({ transact }) => transact(({ db }) => recordOf(db)));

/** Gives the account a plan with so much usage. */
export const setPlan = backstage({ included: v.number() }, ({ db }, { included }) => db.replace(plans, { id: 'plan', included }));
