/*
 * Checks glyphFor on names in several styles, by the symbol each one finds.
 */
import { expect, it } from 'vitest';

import { glyphFor } from './glyph-for';

it('finds a glyph by a free name', () => {
  // "constructor" must find nothing, though a plain object would inherit a property of that name.
  const names = ['rocket', 'Charts', 'layout-grid', 'share', 'stars', 'StarIcon', 'ShoppingCartIcon', 'day', ' Icon ', 'arrow-right', 'constructor', undefined];
  expect(names.map((name) => glyphFor(name)?.sf)).toEqual([
    'paperplane.fill',
    'chart.bar.fill',
    'square.grid.2x2.fill',
    'chart.pie.fill',
    'sparkles',
    'star.fill',
    'cart.fill',
    'calendar',
    undefined,
    undefined,
    undefined,
    undefined,
  ]);
});
