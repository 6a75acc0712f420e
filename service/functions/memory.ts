/*
 * Keeps the memory switch in a single row, and memory counts as on until someone sets it. Other
 * code should ask `isMemoryOn`, so that this default stays in one place.
 */
import { v } from 'convex/values';

import { mutation, query } from '../backend/functions';
import { table, type Reader } from '../backend/tables';

const settings = table<{ id: 'settings'; enabled: boolean }>('memorySettings');

export const isMemoryOn = (db: Reader) => db.get(settings, 'settings')?.enabled ?? true;

export const getMemorySettings = query({}, ({ db }) => ({ enabled: isMemoryOn(db) }));

export const setMemoryEnabled = mutation({ enabled: v.boolean() }, ({ db }, { enabled }) => db.replace(settings, { id: 'settings', enabled }));
