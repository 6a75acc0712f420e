import { v } from 'convex/values';

import { action, backstage, query } from '../backend/functions';
import { table, type Reader } from '../backend/tables';
import { uploadsToday } from '../chat/uploads';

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

const DAY = 86_400_000;

/** Of the smallest plan. Some of today's uploads are gone when the day begins. */
const FREE_UPLOADS = 5;
const GONE = 3;
const isFree = (account: string) => account === 'user_free';

function freeRecord(db: Reader) {
  const nextResetAt = Math.ceil(Date.now() / DAY) * DAY;
  const used = GONE + uploadsToday(db);
  return {
    ...NO_BILLING,
    status: 'ready',
    syncedAt: Date.now(),
    tolviMessages: { remaining: 12, included: 20, used: 8, nextResetAt, interval: 'day' },
    limits: {
      planId: 'tolvi',
      block: null,
      session: null,
      weekly: null,
      uploads: { remaining: Math.max(0, FREE_UPLOADS - used), included: FREE_UPLOADS, used, nextResetAt },
      images: { included: 1, used: 0, nextResetAt },
      warning: null,
    },
  };
}

const plans = table<{ id: 'plan'; included: number }>('plans');

function recordOf(db: Reader, account: string) {
  if (isFree(account)) return freeRecord(db);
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

export const get = query({}, ({ db, account }) => recordOf(db, account));

export const refresh = action({}, ({ transact }) => transact(({ db, account }) => recordOf(db, account)));

/** Gives the account a plan with so much usage. */
export const setPlan = backstage({ included: v.number() }, ({ db }, { included }) => db.replace(plans, { id: 'plan', included }));
