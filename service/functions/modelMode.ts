/*
 * Keeps the choice between `auto` and `custom` in one row, with `auto` as the answer until one is
 * saved.
 */
import { v, type Infer } from 'convex/values';

import { mutation, query } from '../backend/functions';
import { table } from '../backend/tables';

const mode = v.union(v.literal('auto'), v.literal('custom'));

/**
 * The row's type is inferred from the validator, so a mode added there is allowed here too.
 */
const modes = table<{ id: 'mode'; mode: Infer<typeof mode> }>('modes');

export const get = query({}, ({ db }) => db.get(modes, 'mode')?.mode ?? 'auto');

export const set = mutation({ mode }, ({ db }, { mode }) => db.replace(modes, { id: 'mode', mode }));
