/*
 * Exchanges a code for a prize that is ready to activate. The code serves as the prize's id too,
 * so finding that id among the prizes means it was redeemed before.
 */
import { v } from 'convex/values';

import { action } from '../backend/functions';
import { keepPrizes, prizesOf } from './slots';

const GOOD_CODE = 'KORVU-LUCKY';

/** One code works here, once for every account. */
export const redeem = action({ code: v.string() }, ({ transact }, { code }) =>
  transact(({ db, account }) => {
    // Case and outer spaces don't matter: ' korvu-lucky ' is accepted.
    if (code.trim().toUpperCase() !== GOOD_CODE) return { ok: false, message: "That code isn't valid." };
    const prizes = prizesOf(db, account);
    if (prizes.some(({ _id }) => _id === GOOD_CODE)) return { ok: false, message: "You've redeemed that code already." };
    keepPrizes(db, [...prizes, { _id: GOOD_CODE, sku: 'velmar-month', status: 'ready' }]);
    return { ok: true, name: '1 month of Velmar' };
  }),
);
