import { Fragment, type Node } from 'prosemirror-model';
import { TextSelection, type Selection } from 'prosemirror-state';

/** Two readings of a text differ in where their blocks come from. */
const withoutOrigins = (node: Node): Node => {
  if (node.isText) return node;
  const children: Node[] = [];
  node.forEach((child) => void children.push(withoutOrigins(child)));
  const attrs = 'origin' in node.attrs ? { ...node.attrs, origin: null } : node.attrs;
  return node.type.create(attrs, Fragment.fromArray(children), node.marks);
};

/** The place among the same words, in a document that has changed elsewhere. */
export function carriedOver({ anchor, head }: Selection, before: Node, after: Node): Selection {
  const [old, now] = [withoutOrigins(before).content, withoutOrigins(after).content];
  const start = old.findDiffStart(now);
  const ends = old.findDiffEnd(now);
  const carry = (place: number) => {
    const moved = start === null || !ends || place <= start ? place : place >= ends.a ? place + ends.b - ends.a : start;
    return after.resolve(Math.min(moved, after.content.size));
  };
  return TextSelection.between(carry(anchor), carry(head));
}
