/*
 * Pins down which marks vanish from a finished text, what shows of one that still streams in, and
 * how white space folds.
 */
import { expect, it } from 'vitest';

import { collapseText, parseInline, plainInline } from './inline-text';

it.each([
  ['a **b *c* d** `e*f`', 'a b c d e*f'],
  ['snake_case_word and _em_', 'snake_case_word and em'],
  ['open **never closed', 'open **never closed'],
  ['[**site**](https://a.b) [local](/x) ![pic](https://a.b/c.png) ![](x)', 'site local pic '],
  [String.raw`\*plain\* ~~gone~~ ~one~`, '*plain* gone ~one~'],
  ['*very **important** thing* ***both*** ***a** b* **a *b***', 'very important thing both a b a b'],
  ['2 * 3 ** 4 *x', '2 * 3 ** 4 *x'],
  ['*2*3*4 m* and 5**2**', '2*3*4 m and 52'],
  ['one\ntwo\n\nthree ``', 'one\ntwo\n\nthree ``'],
])('takes the marks out of %j', (text, plain) => {
  expect(plainInline(text)).toBe(plain);
});

it('shows no mark that has no partner yet while a text streams in', () => {
  expect(parseInline('a **bo', true)).toEqual([
    { type: 'text', text: 'a ' },
    { type: 'strong', children: [{ type: 'text', text: 'bo' }] },
  ]);
  // The label comes as a text node of its own, since a link is made only once its target is whole.
  expect(parseInline('see [the si', true)).toEqual([
    { type: 'text', text: 'see ' },
    { type: 'text', text: 'the si' },
  ]);
  expect(parseInline('see ![a pic](https://a', true)).toEqual([{ type: 'text', text: 'see ' }]);
});

it('folds white space but keeps paragraphs and lists', () => {
  // "3f" has no dot or parenthesis behind its digit, so it begins no list line and joins the line
  // before it.
  expect(collapseText(' a\r\n  b\n \n\nc:\n- d\n2. e\n3f ')).toBe(' a b\n\nc:\n- d\n2. e 3f ');
});
