import { readingDirection } from '@/prose/markup-text';

import { detailOf, titleOf } from '../synonyms';
import type { UiNode } from '../ui-node';

const LETTER = /\p{L}/u;

/** Expressions and the addresses of links are no words. */
const wordsIn = (text = '') => text.replace(/\{[^}]*\}?|\]\([^)]*\)?/g, '');

function firstWords(nodes: readonly UiNode[]): string | undefined {
  for (const node of nodes) {
    const own = node.type === 'text' ? [node.text] : [titleOf(node), detailOf(node)];
    const words = own.map(wordsIn).find((text) => LETTER.test(text));
    const found = words ?? (node.type === 'element' ? firstWords(node.children) : undefined);
    if (found !== undefined) return found;
  }
  return undefined;
}

/** The direction that a block's first words read in: all of its rows run in it. */
export const blockDirection = (nodes: readonly UiNode[]) => readingDirection(firstWords(nodes) ?? '');
