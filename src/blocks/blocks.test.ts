import { expect, it, vi } from 'vitest';

import { attr, flag, listOf } from './attributes';
import { dropBlockState, isBlockShown, readBlockState, subscribeBlockState, writeBlockState } from './block-state';
import { nameOf, rightOption, tabTitles } from './controls';
import { collapseText, parseInline, plainInline } from './inline-text';
import { parseUi } from './parse-ui';
import type { UiElement } from './ui-node';
import { coerce, toNumber, withUnit } from './ui-values';

const element = (source: string) => parseUi(source, true)[0] as UiElement;

it('reads attributes', () => {
  const { attrs } = element('<x bare off=" OFF " no=No yes=yes label name=n>');
  expect(['bare', 'off', 'no', 'yes', 'absent'].map((name) => flag(attrs, name))).toEqual([
    true,
    false,
    false,
    true,
    false,
  ]);
  expect(attr(attrs, 'title', 'label', 'name')).toBe('');
  expect([listOf('a, b,,c'), listOf('a, b | c '), listOf(' , '), listOf(undefined)]).toEqual([
    ['a', 'b', 'c'],
    ['a, b', 'c'],
    [],
    [],
  ]);
});

it('reads values', () => {
  expect([' TRUE ', ' 42 ', '.5', '1e3', ' yes ', undefined].map(coerce)).toEqual([
    true,
    42,
    0.5,
    '1e3',
    ' yes ',
    null,
  ]);
  expect(['$1,200', '50 %', '1e3', '₹5', '', true, null, Infinity].map(toNumber)).toEqual([
    1200,
    50,
    1000,
    undefined,
    undefined,
    1,
    undefined,
    undefined,
  ]);
  expect([undefined, '%', 'km', '€'].map((unit) => withUnit('5', unit))).toEqual(['5', '5%', '5 km', '€5']);
});

it('names controls and finds the right option', () => {
  expect(['note_1', '1st', 'a-b', ''].map((name) => nameOf(element(`<input name="${name}">`)))).toEqual([
    'note_1',
    undefined,
    undefined,
    undefined,
  ]);
  // The line breaks between the tags count.
  expect(tabTitles(element('<tabs>\n<tab></tab>\n<tab label=Last></tab></tabs>'))).toEqual(['Tab 2', 'Last']);
  const options = ['Paris', 'London', 'Rome'];
  expect([' london ', '3', '4', 'c', 'h', '2nd', undefined].map((answer) => rightOption(options, answer))).toEqual([
    1, 2, -1, 2, 7, 1, -1,
  ]);
});

it.each([
  ['a **b *c* d** `e*f`', 'a b c d e*f'],
  ['snake_case_word and _em_', 'snake_case_word and em'],
  ['open **never closed', 'open **never closed'],
  ['[**site**](https://a.b) [local](/x) ![pic](https://a.b/c.png) ![](x)', 'site local pic '],
  [String.raw`\*plain\* ~~gone~~ ~one~`, '*plain* gone ~one~'],
  ['*very **important** thing* ***both*** ***a** b* **a *b***', 'very important thing both a b a b'],
  ['2 * 3 ** 4 *x', '2 * 3 ** 4 *x'],
  ['one\ntwo\n\nthree ``', 'one\ntwo\n\nthree ``'],
])('takes the marks out of %j', (text, plain) => {
  expect(plainInline(text)).toBe(plain);
});

it('shows no mark that has no partner yet while a text streams in', () => {
  expect(parseInline('a **bo', true)).toEqual([
    { type: 'text', text: 'a ' },
    { type: 'strong', children: [{ type: 'text', text: 'bo' }] },
  ]);
  expect(parseInline('see [the si', true)).toEqual([
    { type: 'text', text: 'see ' },
    { type: 'text', text: 'the si' },
  ]);
  expect(parseInline('see ![a pic](https://a', true)).toEqual([{ type: 'text', text: 'see ' }]);
});

it('folds white space but keeps paragraphs and lists', () => {
  expect(collapseText(' a\r\n  b\n \n\nc:\n- d\n2. e\n3f ')).toBe(' a b\n\nc:\n- d\n2. e 3f ');
});

it('keeps what was set in blocks, and forgets the oldest ones that are not on screen', () => {
  const listener = vi.fn();
  const leave = subscribeBlockState('shown', listener);
  writeBlockState('shown', new Map([['a', ['x']]]));
  const state = readBlockState('shown');
  writeBlockState('shown', new Map([['a', ['x']]]));
  expect(readBlockState('shown')).toBe(state);
  expect(listener).toHaveBeenCalledTimes(1);

  for (let index = 0; index < 121; index += 1) writeBlockState(`other ${index}`, new Map([['a', index]]));
  expect(readBlockState('other 0').size + readBlockState('other 1').size).toBe(0);
  expect(readBlockState('other 2').get('a')).toBe(2);
  expect(readBlockState('shown')).toBe(state);

  dropBlockState('shown', ['b']);
  expect(listener).toHaveBeenCalledTimes(1);
  dropBlockState('shown', ['a']);
  expect(listener).toHaveBeenCalledTimes(2);
  leave();
  expect(isBlockShown('shown')).toBe(false);
});
