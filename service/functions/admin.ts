import { v } from 'convex/values';

import { backstage, query } from '../backend/functions';
import { table } from '../backend/tables';

const multipliers = table<{ id: 'active'; multiplier: number; startsAt: number; expiresAt: number }>('multipliers');

/** For a time, what replies cost counts more or less. */
export const getActiveMultiplier = query({}, ({ shared }) => shared.get(multipliers, 'active') ?? null);

/** Announces such a time, which begins and ends so many milliseconds from now. */
export const setMultiplier = backstage({ multiplier: v.number(), starts: v.number(), ends: v.number() }, ({ shared }, { multiplier, starts, ends }) =>
  shared.replace(multipliers, { id: 'active', multiplier, startsAt: Date.now() + starts, expiresAt: Date.now() + ends }),
);
