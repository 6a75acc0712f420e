import { Slice } from 'prosemirror-model';

import { schema } from '../schema';

/** Other programs read the HTML. This says all else that a document knows of what was copied. */
const OWN = 'data-korvu-content';

export function addOwnContent(page: HTMLElement, slice: Slice): void {
  page.firstElementChild?.setAttribute(OWN, JSON.stringify(slice.toJSON()));
}

const wordsOf = (text: string) => text.replace(/\s+/g, '');

/** What was copied in a document, to the letter; null when it comes from elsewhere, or has been changed there. */
export function readOwnContent(page: HTMLElement): Slice | null {
  const written = page.querySelector(`[${OWN}]`)?.getAttribute(OWN);
  if (!written) return null;
  try {
    const slice = Slice.fromJSON(schema, JSON.parse(written) as unknown);
    slice.content.descendants((node) => (node.isLeaf ? node : node.type.createAndFill(node.attrs)!).check());
    const words = slice.content.textBetween(0, slice.content.size);
    return wordsOf(words) === wordsOf(page.textContent) ? slice : null;
  } catch {
    return null;
  }
}
