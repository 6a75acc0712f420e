import type { Node } from 'prosemirror-model';
import { Plugin } from 'prosemirror-state';

import { schema } from './schema';

const SCHEME = /^(?:https?:\/\/|mailto:|tel:)/i;
const link = schema.marks.link!;

/** How the address of a link begins whose words are that address; undefined when they say something else. */
function schemeOf({ text = '', marks }: Node): string | undefined {
  const href = (link.isInSet(marks)?.attrs.href as string | undefined) ?? '';
  const scheme = SCHEME.exec(href)?.[0];
  return scheme !== undefined && (href === text || href === scheme + text) ? scheme : undefined;
}

/** A link that shows its own address leads to what it says, also once that was corrected. */
export const followAddress = new Plugin({
  appendTransaction(transactions, { doc: before }, { doc: after, tr }) {
    // What the page itself brings in says what it means.
    if (!transactions.some((change) => change.docChanged && change.getMeta('addToHistory') !== false)) return null;
    const start = before.content.findDiffStart(after.content);
    const ends = before.content.findDiffEnd(after.content);
    if (start === null || !ends) return null;
    // In "aa" that became "aaa" both ends meet the same letters.
    const overlap = Math.max(0, start - Math.min(ends.a, ends.b));
    const end = ends.a + overlap;
    const growth = ends.b - ends.a;

    before.nodesBetween(Math.max(0, start - 1), Math.min(before.content.size, end + 1), (node, from) => {
      const scheme = schemeOf(node);
      const to = from + node.nodeSize;
      if (scheme === undefined || start < from || end > to || to + growth > after.resolve(from).end()) return;
      // What is typed right behind it goes on with it, but for the signs and blanks of the sentence.
      if (start === to && !/^[\w/-]+$/.test(after.textBetween(to, to + growth, '', ' '))) return;
      const text = after.textBetween(from, to + growth, '', ' ');
      if (!text || /\s/.test(text)) return;
      const href = SCHEME.test(text) ? text : scheme + text;
      tr.addMark(from, to + growth, link.create({ ...link.isInSet(node.marks)!.attrs, href }));
    });
    return tr.docChanged ? tr : null;
  },
});
