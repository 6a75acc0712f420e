import type { ConvexReactClient } from 'convex/react';

import { lockedApi, type LockedModelPolicy } from './locked-api';

/** The words of a locked thread go only to models that keep no data. */
export const WANTED_MODEL = 'Auto';

const NOTHING_KNOWN: LockedModelPolicy = { tiers: [], slugs: [], known: false };

export async function readLockedModelPolicy(client: Pick<ConvexReactClient, 'query'>): Promise<LockedModelPolicy> {
  try {
    return await client.query(lockedApi.lockedModels, {});
  } catch (error) {
    console.warn("Couldn't read which models a locked thread can use.", error);
    return NOTHING_KNOWN;
  }
}

/** The wanted model, or another one in its place. The refusal is a sentence for the person. */
export function chooseLockedModel(
  wanted: string,
  { tiers, slugs, known }: LockedModelPolicy,
): { model: string; refusal?: undefined } | { model?: undefined; refusal: string } {
  if (!known) return { refusal: 'Korvu is still checking which models keep no data. Try again in a moment.' };
  const isAcceptable = (wanted.includes('/') ? slugs : tiers).includes(wanted);
  const model = isAcceptable ? wanted : (tiers[0] ?? slugs[0]);
  if (model !== undefined) return { model };
  return {
    refusal: "No model that keeps no data is available right now, so a locked thread can't send. Try again later.",
  };
}
