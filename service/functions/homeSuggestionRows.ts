/*
 * Changes the stored offer: `dismiss` takes a prompt out at once, `replenish` fills up later.
 */
import { v } from 'convex/values';

import { action, mutation } from '../backend/functions';
import { offerOf, offers, topUp } from './homeSuggestions';

/** Thinking of new ones takes a moment. */
const THINKS = 2000;

export const dismiss = mutation({ prompt: v.string() }, ({ db }, { prompt }) => {
  const offer = offerOf(db);
  // Spreading the offer keeps `turns`, so the next filling goes on from there.
  db.replace(offers, { ...offer, prompts: offer.prompts.filter((offered) => offered !== prompt) });
});

export const replenish = action({ shown: v.number() }, ({ transact }) =>
  transact(({ after }) => after(THINKS, ({ db }) => db.replace(offers, topUp(offerOf(db))))),
);
