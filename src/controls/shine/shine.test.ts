import { expect, it } from 'vitest';

import { palettes } from '@/foundation/theme/palettes';

import { groundColor } from './ground';
import { SHINE_MS, shineAt } from './shine-progress';

it('rests before and after each sweep', () => {
  expect(SHINE_MS).toBe(2250);
  const at = (ms: number) => Number(shineAt(ms / SHINE_MS).toFixed(2));
  expect([0, 400, 405 + 720, 405 + 1440, 2240].map(at)).toEqual([0, 0, 0.8, 1, 1]);
});

it.each([
  ['surface', palettes.light, '#f2f2f2'],
  ['hover', palettes.light, '#e7e7e7'],
  ['hover', palettes.dark, '#2e2e2e'],
  ['hover', { ...palettes.light, hover: 'rgb(0 0 0 / 0.5)' }, '#797979'],
  ['hover', { ...palettes.light, hover: '#000000' }, '#f2f2f2'],
] as const)('paints %s in a colour that hides what is below', (ground, colors, expected) => {
  expect(groundColor(colors, ground)).toBe(expected);
});
