import { action, query } from '../backend/functions';

/** Nobody pays here. */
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

export const get = query({}, () => NO_BILLING);

export const refresh = action({}, () => NO_BILLING);
