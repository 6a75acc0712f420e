import { mutation, query } from '../backend/functions';
import { table } from '../backend/tables';

/** The account's computer in the cloud, once it has one. */
export const cloudComputers = table<{ id: 'cloud'; linkedAt: number; online: boolean }>('cloudComputers');

const WAKING_TAKES = 1500;

export const get = query({}, ({ db }) => db.get(cloudComputers, 'cloud') ?? null);

export const ensure = mutation({}, ({ db }) => {
  if (!db.get(cloudComputers, 'cloud')) db.add(cloudComputers, { id: 'cloud', linkedAt: Date.now(), online: false });
});

export const warm = mutation({}, ({ after }) =>
  after(WAKING_TAKES, ({ db }) => {
    if (db.get(cloudComputers, 'cloud')) db.change(cloudComputers, 'cloud', { online: true });
  }),
);

export const reset = mutation({}, ({ db }) => {
  db.replace(cloudComputers, { id: 'cloud', linkedAt: Date.now(), online: false });
});
