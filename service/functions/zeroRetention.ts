import { v } from 'convex/values';

import { backstage, query } from '../backend/functions';
import { endings, policies } from '../chat/locked';

const POLICY = { tiers: ['Auto'], slugs: ['heron/wade-3'], known: true };

export const lockedModels = query({}, ({ db }) => {
  const { tiers, slugs, known } = db.get(policies, 'policy') ?? POLICY;
  return { tiers, slugs, known };
});

/** Says which models keep no data, or that nobody knows yet. */
export const settle = backstage({ tiers: v.optional(v.array(v.string())), slugs: v.optional(v.array(v.string())), known: v.optional(v.boolean()) }, ({ db }, given) => {
  db.replace(policies, { id: 'policy', ...POLICY, ...given });
});

const ending = v.union(...(['refused', 'badGateway', 'empty', 'error', 'errorLater', 'silent', 'silentLater', 'cut'] as const).map((name) => v.literal(name)));

/** How the next streams of locked replies end, one after the other. */
export const nextEndings = backstage({ endings: v.array(ending) }, ({ db }, given) => {
  for (const { id } of db.find(endings)) db.remove(endings, id);
  for (const each of given.endings) db.add(endings, { ending: each });
});
