/** The corners of a changed file's card, which its head opens and a strip below its lines closes. */
export const CARD_RADIUS = 18;
