import { passes, plainValue } from './expressions/evaluate';
import { interpolate } from './expressions/interpolate';
import { collapseText, plainInline } from './inline-text';
import type { BlockScope } from './scope';
import { titleOf } from './synonyms';
import { isSilentTag } from './tags';
import type { UiElement, UiNode } from './ui-node';
import { formatValue } from './ui-values';

/** The words that a list of nodes shows. */
const shownWords = (nodes: readonly UiNode[], scope: BlockScope): string =>
  nodes
    .map((node) => {
      if (node.type === 'text') return node.text;
      if (isSilentTag(node.tag) || !passes(node.attrs.get('if'), scope)) return '';
      return node.tag === 'br' ? '\n' : shownWords(node.children, scope);
    })
    .join('');

/** The words that a pressable element shows, which it can send as the person's own. */
export function ownWords(element: UiElement, scope: BlockScope): string {
  const words = shownWords(element.children, scope);
  return /\S/.test(words) ? words : (titleOf(element) ?? '');
}

/** Marks the places of values while the Markdown around them is taken out: a value is no Markdown. */
const PLACE = /\ue000(\d+)\ue001/g;

/** A text as the person would have typed it: without Markdown, and with its values. */
export function messageFrom(text: string, scope: BlockScope): string {
  const values: string[] = [];
  const marked = interpolate(text.replace(/[\ue000\ue001]/g, ''), scope, {
    write: (value) => `\ue000${values.push(formatValue(plainValue(value))) - 1}\ue001`,
  });
  return plainInline(collapseText(marked))
    .replace(PLACE, (_, index: string) => values[Number(index)] ?? '')
    .trim();
}
