/*
 * Checks how a wanted thinking level is matched to those that a model offers, and how raw rows
 * become a sorted list of models.
 */
import { expect, it } from 'vitest';

import { toCatalog } from './catalog';
import { levelFor } from './levels';

// Ranks decide the distance: "medium" is 3, one away from both "low" and "high", and a tie keeps
// the earlier level.
it.each([
  ['xhigh', ['none', 'low', 'high'], 'high'],
  ['medium', ['low', 'high'], 'low'],
  ['none', ['low', 'high'], 'low'],
  ['on', ['none', 'minimal', 'max'], 'minimal'],
  ['high', ['none'], 'none'],
])('for %s out of %j a model thinks at %s', (wanted, thinkingLevels, level) => {
  expect(levelFor({ thinkingLevels }, wanted)).toBe(level);
});

it('lists the models that can be picked, newest first', () => {
  const row = (slug: string, fields: object = {}, capabilities: object = {}) => ({
    slug,
    displayName: slug,
    company: 'Kiln',
    capabilities,
    ...fields,
  });
  // The rows with a tier or without a name drop out, and unreadable level words give way to the
  // usual four.
  const models = toCatalog([
    row('k/old', { legacy: true, createdAt: 9 }),
    row('k/a', { createdAt: 1 }, { reasoning: true, reasoningLevels: ['Very much', 7] }),
    row('k/b', { createdAt: 2 }, { reasoning: true, imageOutput: true }),
    row('k/tier', { tier: 'basic' }),
    { slug: 'k/broken' },
  ]);
  expect(models.map(({ key, thinkingLevels, image }) => [key, thinkingLevels, image])).toEqual([
    ['k/b', ['none'], true],
    ['k/a', ['none', 'low', 'medium', 'high'], undefined],
    ['k/old', ['none'], undefined],
  ]);
});
