import { cloneElement, Fragment, isValidElement, type ComponentType, type Key, type ReactElement, type ReactNode } from 'react';

type AnyElement = ReactElement<{ children?: ReactNode }>;
type FlatChild = AnyElement | string | number;

/** The last keyed copy of each child. A child that is the same gives the same copy, and is not drawn anew. */
const copies = new WeakMap<AnyElement, AnyElement>();

function keyed(element: AnyElement, key: string): AnyElement {
  const known = copies.get(element);
  if (known?.key === key) return known;
  const copy = cloneElement(element, { key } as object);
  copies.set(element, copy);
  return copy;
}

/** All children in one list, with lists and fragments opened. Their keys stay the same from one drawing to the next. */
export function flatten(children: ReactNode): FlatChild[] {
  const found: FlatChild[] = [];
  const walk = (node: ReactNode, prefix: string) => {
    if (typeof node === 'string' || typeof node === 'number') found.push(node);
    else if (Array.isArray(node)) {
      (node as ReactNode[]).forEach((item, index) => {
        const own: Key | null = isValidElement(item) ? item.key : null;
        walk(item, `${prefix}${own ?? index}.`);
      });
    } else if (isValidElement<{ children?: ReactNode }>(node)) {
      if (node.type === Fragment) walk(node.props.children, `${prefix}${node.key ?? 'f'}.`);
      else found.push(keyed(node, `${prefix}${node.key ?? '-'}`));
    }
  };
  walk(children, '');
  return found;
}

export const elementsOf = <Props>(children: ReactNode, kind: ComponentType<Props>) =>
  flatten(children).filter((child) => isValidElement(child) && child.type === kind) as ReactElement<Props>[];

/** The plain words of a tree of children. What components inside it draw by themselves is not found. */
export function wordsOf(node: ReactNode): string {
  if (typeof node === 'string' || typeof node === 'number') return String(node);
  if (Array.isArray(node)) return (node as ReactNode[]).map(wordsOf).join('');
  return isValidElement<{ children?: ReactNode }>(node) ? wordsOf(node.props.children) : '';
}
