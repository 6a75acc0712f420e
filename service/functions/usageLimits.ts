import { v } from 'convex/values';

import { backstage, query } from '../backend/functions';
import { table } from '../backend/tables';

const HOUR = 3_600_000;

type Boost = { id: string; startsAt: number | null; endsAt: number | null; appliesToTolvi: boolean; boost: number; headline: string; subtext: string | null };

const boosts = table<Boost>('boosts');

/** Raised limits, now or soon. */
export const boost = query({}, ({ db }) => db.find(boosts, {}).at(-1) ?? null);

/** Raises the account's limits for some hours. */
export const raise = backstage({ factor: v.number(), hours: v.number() }, ({ db }, { factor, hours }) =>
  db.add(boosts, { startsAt: null, endsAt: Date.now() + hours * HOUR, appliesToTolvi: true, boost: factor, headline: '', subtext: null }),
);
