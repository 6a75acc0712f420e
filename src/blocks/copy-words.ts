import { shiftedSigns } from '@/foundation/raised-signs';

import { passes } from './expressions/evaluate';
import { fillWords } from './expressions/interpolate';
import { collapseText } from './inline-text';
import type { BlockScope } from './scope';
import { isInlineTag, isSilentTag } from './tags';
import type { UiNode } from './ui-node';

/** The pieces that copied blocks are put together from. What is missing or empty leaves nothing behind. */

export const joined = (parts: readonly (string | undefined)[], between: string) => parts.filter(Boolean).join(between);
export const paragraphs = (...parts: (string | undefined)[]) => joined(parts, '\n\n');
export const line = (...parts: (string | undefined)[]) => joined(parts, ' ');
export const bold = (text: string | undefined) => text && `**${text.replaceAll('**', '')}**`;
export const aside = (text: string | undefined) => text && `(${text})`;
export const quoted = (text: string) => text && text.replace(/^/gm, '> ').replace(/^> $/gm, '>');

/** Stands for a line break while white space is folded. */
const BREAK = '\ue000';

/** The words of a run and of the elements in it. */
export function copiedWords(nodes: readonly UiNode[], scope: BlockScope): string {
  const raw = (list: readonly UiNode[]): string =>
    list
      .map((node) => {
        if (node.type === 'text') return fillWords(node.text, scope);
        if (node.tag === 'br') return BREAK;
        if (isSilentTag(node.tag) || !passes(node.attrs.get('if'), scope)) return '';
        if (node.tag === 'sub' || node.tag === 'sup') return shiftedSigns(node.tag, raw(node.children));
        // What stands by itself is no part of the word before it.
        return isInlineTag(node.tag) ? raw(node.children) : ` ${raw(node.children)} `;
      })
      .join('');
  return collapseText(raw(nodes)).trim().replace(/ ?\ue000 ?/g, '\n');
}
