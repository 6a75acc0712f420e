import { v } from 'convex/values';

import { backstage, mutation, query } from '../backend/functions';
import { table } from '../backend/tables';

const multipliers = table<{ id: 'active'; multiplier: number; startsAt: number; expiresAt: number }>('multipliers');

/** For a time, what replies cost counts more or less. */
export const getActiveMultiplier = query({}, ({ shared }) => shared.get(multipliers, 'active') ?? null);

/** Announces such a time, which begins and ends so many milliseconds from now. */
export const setMultiplier = backstage({ multiplier: v.number(), starts: v.number(), ends: v.number() }, ({ shared }, { multiplier, starts, ends }) =>
  shared.replace(multipliers, { id: 'active', multiplier, startsAt: Date.now() + starts, expiresAt: Date.now() + ends }),
);

const resetNotices = table<{ id: 'pending'; message: string; createdAt: number }>('resetNotices');

/** Somebody at the service has given the person their usage back, and they have not read so yet. */
export const getPendingResetNotice = query({}, ({ db }) => {
  const notice = db.get(resetNotices, 'pending');
  return notice ? { message: notice.message, createdAt: notice.createdAt } : null;
});

export const acknowledgeResetNotice = mutation({}, ({ db }) => db.remove(resetNotices, 'pending'));

export const noticeReset = backstage({ message: v.string() }, ({ db }, { message }) => db.replace(resetNotices, { id: 'pending', message, createdAt: Date.now() }));
