import { mutation, query } from '../backend/functions';
import { table } from '../backend/tables';

/** The account's computer in the cloud, once it has one. It is always there: it wakes when it is used. */
export const cloudComputers = table<{ id: 'cloud'; linkedAt: number }>('cloudComputers');

export const get = query({}, ({ db }) => db.get(cloudComputers, 'cloud') ?? null);

export const ensure = mutation({}, ({ db }) => {
  if (!db.get(cloudComputers, 'cloud')) db.add(cloudComputers, { id: 'cloud', linkedAt: Date.now() });
});

export const warm = mutation({}, () => {});

export const reset = mutation({}, ({ db }) => db.replace(cloudComputers, { id: 'cloud', linkedAt: Date.now() }));
