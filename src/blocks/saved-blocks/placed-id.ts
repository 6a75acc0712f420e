import { fnvHash } from '@/foundation/fnv-hash';

import { attr } from '../attributes';
import { collapseText } from '../inline-text';
import type { UiElement, UiNode } from '../ui-node';

const MOST_TEXT = 400;

/** All words in an element. */
export const textIn = ({ children }: UiElement): string => children.map(textOf).join('');
const textOf = (node: UiNode) => (node.type === 'text' ? node.text : textIn(node));

/**
 * The name under which the value of a nameless control is saved: where it stands and what it says. A value is not given
 * to another control that took its place.
 */
export function placedId(element: UiElement): string {
  const { id, tag, attrs } = element;
  const label = attr(attrs, 'label', 'title', 'question', 'prompt') ?? '';
  const words = collapseText(textIn(element)).trim().slice(0, MOST_TEXT);
  return `~${id}:${fnvHash([tag, label, attrs.get('options') ?? '', words].join('|')).toString(36)}`;
}
