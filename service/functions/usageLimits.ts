import { v } from 'convex/values';

import { backstage, query } from '../backend/functions';
import { table } from '../backend/tables';
import { catalog as plansOnSale } from '../billing/plans';

const HOUR = 3_600_000;

type Boost = { id: string; startsAt: number | null; endsAt: number | null; appliesToTolvi: boolean; boost: number; headline: string; subtext: string | null };

const boosts = table<Boost>('boosts');

/** Raised limits, now or soon. */
export const boost = query({}, ({ db }) => db.find(boosts, {}).at(-1) ?? null);

/** The plans on sale. */
export const catalog = query({}, () => plansOnSale);

/** Raises the account's limits for some hours: now, or so many hours from now. */
export const raise = backstage(
  { factor: v.number(), hours: v.number(), startsIn: v.optional(v.number()), paidOnly: v.optional(v.boolean()), headline: v.optional(v.string()), subtext: v.optional(v.string()) },
  ({ db }, { factor, hours, startsIn = 0, paidOnly = false, headline = '', subtext = null }) => {
    const startsAt = Date.now() + startsIn * HOUR;
    return db.add(boosts, { startsAt, endsAt: startsAt + hours * HOUR, appliesToTolvi: !paidOnly, boost: factor, headline, subtext });
  },
);
