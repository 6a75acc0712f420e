/*
 * Checks the card's frame in a window of 400 by 800.
 */
import { expect, it } from 'vitest';

import { pulledCard } from './pulled-card';

// Half: the gap shrinks to 6, so the width is 194, a share of 0.485, and the height 388.
it.each([
  ['nothing', 0, { width: 0, opacity: 0 }],
  ['a sliver', 19, { opacity: 0 }],
  ['a strip', 20, { opacity: 1 }],
  ['half', 200, { left: 200, width: 194, top: 206, height: 388, borderRadius: 11 }],
  ['all', 400, { left: 0, top: 0, width: 400, height: 800, borderRadius: 0 }],
  ['more than all, as its spring swings', 410, { left: -10, width: 410, borderRadius: 0 }],
])('%s of a new page shows', (_, pull, card) => {
  expect(pulledCard(pull, { width: 400, height: 800 })).toMatchObject(card);
});
