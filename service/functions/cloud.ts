/*
 * Keeps an account's one cloud computer in a single row with a fixed id, which can be read, added,
 * woken or set back.
 */
import { ConvexError } from 'convex/values';

import { mutation, query } from '../backend/functions';
import { cloudComputers, wakeCloud } from '../chat/computers';

/** Fresh from the box. */
const unused = () => ({ id: 'cloud', linkedAt: Date.now(), state: 'asleep', started: false }) as const;

export const get = query({}, ({ db }) => {
  const computer = db.get(cloudComputers, 'cloud');
  // Without a row only `offered` is returned, so a missing `deviceId` means that there is no
  // computer yet.
  return { offered: true, ...(computer && { deviceId: computer.id, state: computer.state, started: computer.started }) };
});

export const ensure = mutation({}, ({ db }) => {
  if (!db.get(cloudComputers, 'cloud')) db.add(cloudComputers, unused());
});

export const warm = mutation({}, wakeCloud);

export const reset = mutation({}, ({ db }) => {
  if (!db.get(cloudComputers, 'cloud')) throw new ConvexError('There is no cloud computer to reset.');
  db.replace(cloudComputers, unused());
});
