import { v } from 'convex/values';

import { mutation } from '../backend/functions';
import { computerOf } from '../chat/computers';
import { changePlan } from '../chat/subscriptions';

/** Has replies made on a computer that is signed in to a plan. */
export const use = mutation({ deviceId: v.string(), provider: v.string() }, ({ db }, { deviceId, provider }) => {
  const { id, name } = computerOf(db, deviceId);
  changePlan(db, provider, { state: 'ready', device: { id, name }, login: undefined });
});

export const stopUsing = mutation({ provider: v.string() }, ({ db }, { provider }) =>
  changePlan(db, provider, { state: 'none', device: undefined }),
);
