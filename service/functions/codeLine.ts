import { ConvexError, v } from 'convex/values';

import { mutation } from '../backend/functions';
import { computerOf } from '../chat/computers';
import { createTicket, RELAY } from '../web/relay';

/** Opens the way to one of the person's computers for a short time. */
export const ticket = mutation({ deviceId: v.string() }, ({ account, origin, db }, { deviceId }) => {
  const { name, online } = computerOf(db, deviceId);
  if (!online) throw new ConvexError(`${name} is offline.`);
  return { url: origin.replace(/^http/, 'ws') + RELAY, ticket: createTicket(account, deviceId) };
});
