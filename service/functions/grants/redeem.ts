/*
 * Redeems a code in one transaction: it is looked up, noted as redeemed, and then its extra usage
 * is added or its plan taken, the latter where the account has no plan yet.
 */
import { ConvexError, v } from 'convex/values';

import { action } from '../../backend/functions';
import { accountOf, addExtraUsage, takePlan } from '../../billing/account';
import { codeNamed, grantOf, redeemed } from './codes';

export const redeem = action({ code: v.string() }, ({ transact }, { code }) =>
  transact(({ db, account }) => {
    const found = codeNamed(code);
    if (found?.status !== 'ok') throw new ConvexError('This code can’t be redeemed.');
    // Has to be read before the replace below, after which the code would be found every time.
    const status = db.get(redeemed, code) ? 'already' : 'granted';
    db.replace(redeemed, { id: code });
    if (status === 'granted') {
      if (found.kind === 'extra_usage') addExtraUsage(db, account, found.extraUsageAmount);
      else if (!accountOf(db, account).plan) takePlan(db, account, 'brenn');
    }
    return { status, ...grantOf(found) };
  }),
);
