import type { IconPair } from '../icon';

import { GLYPHS } from './glyph-table';

const glyphs = new Map<string, IconPair>();
for (const [sf, fallback, words] of GLYPHS) {
  for (const word of words.split(' ')) if (!glyphs.has(word)) glyphs.set(word, { sf, fallback });
}

const find = (word: string): IconPair | undefined => glyphs.get(word) ?? glyphs.get(word.replace(/s$/, ''));

/**
 * The glyph for a name such as "calendar", "ShoppingCartIcon" or "layout-grid", which replies and computers give freely.
 * The whole name counts first, then its words from the last on.
 */
export function glyphFor(name: string | undefined): IconPair | undefined {
  const plain = name?.trim().replace(/icon$/i, '') ?? '';
  const words = plain
    .replace(/([a-z])([A-Z])/g, '$1 $2')
    .toLowerCase()
    .split(/[^a-z0-9]+/)
    .filter(Boolean);
  const whole = words.join('');
  if (!whole) return undefined;
  return find(whole) ?? words.toReversed().map(find).find(Boolean);
}
