/*
 * Turns a ready prize active and, where its sku names a plan, gives the account that plan in the
 * same transaction.
 */
import { v } from 'convex/values';

import { action } from '../backend/functions';
import { takePlan } from '../billing/account';
import { keepPrizes, prizesOf } from './slots';

export const activate = action({ prizeId: v.string() }, ({ transact }, { prizeId }) =>
  transact(({ db, account }) => {
    const prizes = prizesOf(db, account);
    const prize = prizes.find(({ _id }) => _id === prizeId);
    if (prize?.status !== 'ready') throw new Error('Prize not found');
    keepPrizes(db, prizes.map((one) => (one === prize ? { ...one, status: 'active' } : one)));
    // Takes the part before the period: 'velmar-month' gives 'velmar'. A sku of another form gives
    // undefined and changes no plan.
    const plan = /^(\w+)-(?:week|month)$/.exec(prize.sku)?.[1];
    if (plan) takePlan(db, account, plan);
  }),
);
