import { v } from 'convex/values';

import { mutation } from '../backend/functions';
import { table } from '../backend/tables';

const contexts = table<{ id: 'context'; timeZone: string; locale?: string }>('userContexts');

export const report = mutation({ timeZone: v.string(), locale: v.optional(v.string()) }, ({ db }, context) => db.replace(contexts, { id: 'context', ...context }));
