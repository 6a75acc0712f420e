import { v } from 'convex/values';

import { mutation, query } from '../backend/functions';
import { table } from '../backend/tables';

const favorites = table<{ id: 'keys'; keys: string[] }>('modelFavorites');

/** Null for those who have never pinned or unpinned a model. */
export const get = query({}, ({ db }) => db.get(favorites, 'keys')?.keys ?? null);

export const save = mutation({ keys: v.array(v.string()) }, ({ db }, { keys }) => db.replace(favorites, { id: 'keys', keys }));
