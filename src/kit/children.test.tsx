/*
 * Checks how nested children become one flat list with stable keys, how keyed copies are reused,
 * and how components and words are found in a tree.
 */
import { Fragment } from 'react';
import { expect, it } from 'vitest';

import { elementsOf, flatten, wordsOf } from './children';

const Item = (_: { children?: unknown }) => null;
const Other = () => null;

const keysOf = (children: Parameters<typeof flatten>[0]) =>
  flatten(children).map((child) => (typeof child === 'object' ? child.key : child));

it('opens lists and fragments, and gives keys that stay', () => {
  expect(keysOf(<Item />)).toEqual(['-']);
  // A key is the path to the child: the list part is the child's own key or its index, the last
  // part its key or "-".
  expect(keysOf((<>{<Item key="x" />}{<Item />}</>).props.children)).toEqual(['x.x', '1.-']);
  const grouped = (
    <>
      <Item />
    </>
  );
  // Null and false are dropped but still use up an index, so the fragment is at 2 and its child
  // keeps that key when the earlier places fill.
  expect(keysOf([null, false, grouped])).toEqual(['2.f.-']);
  expect(keysOf([<Fragment key="k">{[<Item key="a" />]}</Fragment>])).toEqual(['k.k.a.a']);
  expect(keysOf([null, false, 'text', 7])).toEqual(['text', 7]);
});

it('gives the same copy of a child that is the same', () => {
  // The element is made once, since the copies are remembered per element object.
  const item = <Item />;
  expect(flatten([item])[0]).toBe(flatten([item])[0]);
});

it('finds components of a kind and reads words', () => {
  expect(elementsOf(['a', <Other key="o" />, <Fragment key="f">{<Item />}</Fragment>], Item)).toHaveLength(1);
  expect(wordsOf(<Item>{['Hi ', 3, true, null]}</Item>)).toBe('Hi 3');
});
