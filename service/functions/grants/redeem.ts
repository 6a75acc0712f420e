import { ConvexError, v } from 'convex/values';

import { action } from '../../backend/functions';
import { codeNamed, grantOf, redeemed } from './codes';

export const redeem = action({ code: v.string() }, ({ transact }, { code }) =>
  transact(({ db }) => {
    const found = codeNamed(code);
    if (found?.status !== 'ok') throw new ConvexError('This code can’t be redeemed.');
    const status = db.get(redeemed, code) ? 'already' : 'granted';
    db.replace(redeemed, { id: code });
    return { status, ...grantOf(found) };
  }),
);
