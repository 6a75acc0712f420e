import { ConvexError, v } from 'convex/values';

import { backstage, mutation, query } from '../backend/functions';
import { changeComputer, computersOf, linkComputer, unlinkComputer, type Computer } from '../chat/computers';
import { threads } from '../chat/rows';
import { changePlan, plansOf } from '../chat/subscriptions';

export const list = query({}, ({ db }) => ({ devices: computersOf(db) }));

const deviceId = v.string();
const code = v.string();

/** The code that a computer shows while it waits to be linked. */
const WAITING = { code: 'BCDF-GHJK', id: 'kitchen', name: 'Kitchen PC', platform: 'linux' };
const APPEARS_AFTER = 2000;

const refusalOf = (computers: readonly Computer[], given: string) => {
  if (given !== WAITING.code) return 'No computer shows this code. Check it and try again.';
  return computers.some(({ id }) => id === WAITING.id) ? 'This code was used already. Ask the computer for another.' : undefined;
};

export const findLink = mutation({ code }, ({ db }, args) => {
  const message = refusalOf(computersOf(db), args.code);
  const { name, platform } = WAITING;
  return message ? { ok: false, message } : { ok: true, code: WAITING.code, name, platform };
});

export const approveLink = mutation({ code }, ({ db, after }, args) => {
  const message = refusalOf(computersOf(db), args.code);
  if (message) return { ok: false, message };
  const { id, name, platform } = WAITING;
  after(APPEARS_AFTER, (later) =>
    linkComputer(later.db, { id, name, platform, linkedAt: Date.now(), online: true, providers: [], dovraEnabled: false, dovraAvailable: true, dovraRunning: true }),
  );
  return { ok: true, name };
});

/** The computer goes on showing the same code, so that it can be tried again. */
export const denyLink = mutation({ code }, () => {});

export const rename = mutation({ deviceId, name: v.string() }, ({ db }, { deviceId, name }) => {
  if (!name.trim()) throw new ConvexError('Give the computer a name.');
  changeComputer(db, deviceId, { name });
  for (const { provider, device } of plansOf(db)) if (device?.id === deviceId) changePlan(db, provider, { device: { id: deviceId, name } });
});

/** Threads that used it, and plans that were used through it, go on without. */
export const unlink = mutation({ deviceId }, ({ db }, { deviceId }) => {
  unlinkComputer(db, deviceId);
  for (const { id } of db.find(threads, { device: deviceId })) db.change(threads, id, { device: undefined });
  for (const { provider, device } of plansOf(db)) if (device?.id === deviceId) changePlan(db, provider, { state: 'none', device: undefined });
});

export const setDovraEnabled = mutation({ deviceId, enabled: v.boolean() }, ({ db }, { deviceId, enabled }) =>
  changeComputer(db, deviceId, { dovraEnabled: enabled }),
);

/** Turns a computer on or off, or changes what else is known of it. */
export const stand = backstage({ deviceId, fields: v.any() }, ({ db }, { deviceId, fields }) => changeComputer(db, deviceId, fields));
