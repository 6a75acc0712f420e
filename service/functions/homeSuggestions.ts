import { query } from '../backend/functions';
import { table, type Reader } from '../backend/tables';
import { starters } from '../replies';

const SHOWN = 3;
const HELD = Math.min(6, starters.length);

type Offer = { id: 'offer'; prompts: readonly string[]; /** How many of the starters have had their turn. */ turns: number };

export const offers = table<Offer>('homeSuggestions');

/** What is suggested to an account. */
export const offerOf = (db: Reader): Offer => db.get(offers, 'offer') ?? topUp({ id: 'offer', prompts: [], turns: 0 });

/** Goes through the starters in a circle: what was dismissed long ago comes again. */
export function topUp(offer: Offer): Offer {
  const prompts = new Set(offer.prompts);
  let { turns } = offer;
  for (; prompts.size < HELD; turns += 1) prompts.add(starters[turns % starters.length]!.prompt);
  return { ...offer, prompts: [...prompts], turns };
}

export const get = query({}, ({ db }) => {
  const rows = offerOf(db).prompts.flatMap((prompt) => starters.filter((starter) => starter.prompt === prompt));
  return { visible: rows.slice(0, SHOWN), reserve: rows.slice(SHOWN) };
});
