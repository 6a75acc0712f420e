/*
 * Stores what a client reports about its time zone, locale and preferred units. Both mutations
 * write through `replace` under a fixed id, so each table is used as one row and not as a history.
 */
import { v } from 'convex/values';

import { mutation } from '../backend/functions';
import { table } from '../backend/tables';

const contexts = table<{ id: 'context'; timeZone: string; locale?: string }>('userContexts');
const units = table<{ id: 'units'; unitsSystem: string }>('unitsSystems');

export const report = mutation({ timeZone: v.string(), locale: v.optional(v.string()) }, ({ db }, context) => db.replace(contexts, { id: 'context', ...context }));

export const setUnitsSystem = mutation({ unitsSystem: v.union(v.literal('metric'), v.literal('imperial'), v.literal('auto')) }, ({ db }, { unitsSystem }) =>
  db.replace(units, { id: 'units', unitsSystem }),
);
