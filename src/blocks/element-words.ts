import { passes, plainValue } from './expressions/evaluate';
import { interpolate } from './expressions/interpolate';
import { createHeldValues, withoutPlaces } from './held-values';
import { collapseText, plainInline } from './inline-text';
import type { BlockScope } from './scope';
import { titleOf } from './synonyms';
import { isInlineTag, isSilentTag } from './tags';
import type { UiElement, UiNode } from './ui-node';
import { formatValue } from './ui-values';

/** The words that a list of nodes shows. What stands by itself is no part of the word before it. */
const shownWords = (nodes: readonly UiNode[], scope: BlockScope): string =>
  nodes
    .map((node) => {
      if (node.type === 'text') return node.text;
      if (isSilentTag(node.tag) || !passes(node.attrs.get('if'), scope)) return '';
      if (node.tag === 'br') return '\n';
      const words = shownWords(node.children, scope);
      return isInlineTag(node.tag) ? words : ` ${words} `;
    })
    .join('');

/** The words that a pressable element shows, which it can send as the person's own. */
export function elementWords(element: UiElement, scope: BlockScope): string {
  const words = shownWords(element.children, scope);
  return /\S/.test(words) ? words : (titleOf(element) ?? '');
}

/** A text as the person would have typed it: without Markdown, and with its values. */
export function messageFrom(text: string, scope: BlockScope): string {
  const held = createHeldValues();
  const marked = interpolate(withoutPlaces(text), scope, { write: (value) => held.hold(formatValue(plainValue(value))) });
  return held.fill(plainInline(collapseText(marked))).trim();
}
