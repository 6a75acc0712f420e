import { expect, it, vi } from 'vitest';

import { attr, flag, listOf, toneOf, widthOf } from './attributes';
import { dropBlockState, isBlockShown, readBlockState, subscribeBlockState, writeBlockState } from './block-state';
import { nameOf, rightOption, tabTitles } from './controls';
import { collapseText, parseInline, plainInline } from './inline-text';
import { parseUi } from './parse-ui';
import { frameRatio } from './pieces/pictures';
import { setsText, textSetting } from './text-settings';
import { toneInks } from './tones';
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

it('reads widths and tones', () => {
  const widths = ['1 / 3', '3/2', '1/0', '150%', '1.1em', '2rem', '10', '1000px', 'auto', ''];
  expect(widths.map(widthOf)).toEqual(['33.33%', '100%', undefined, '100%', '17.6px', '32px', '16px', '720px', undefined, undefined]);
  expect([' WARNING ', 'muted', 'constructor'].map(toneOf)).toEqual(['yellow', undefined, undefined]);
  expect(toneInks('green', 'dark')).toEqual({
    tone: '#199e70',
    ink: '#81cab0',
    glyph: '#47b18d',
    soft: 'rgba(25, 158, 112, 0.13)',
    wash: 'rgba(25, 158, 112, 0.08)',
  });
});

it('reads how words are set', () => {
  const setting = (attributes: string) => textSetting(element(`<text ${attributes}>`).attrs);
  expect(setting('tone=muted color=red lines="2 of them"')).toMatchObject({ ink: 'muted', tone: undefined, lines: 2, style: { fontSize: 15 } });
  expect(setting('tone=RED size=huge weight=Bold italic=no lines=7')).toEqual({ tone: 'red', ink: undefined, lines: undefined, style: {} });
  expect(setsText(element('<text italic=no>').attrs)).toBe(true);
});

it('shapes the frame of a picture', () => {
  const ratio = (written?: string, known?: { width: number; height: number }) => frameRatio(written, 'https://a.b', 2, known);
  expect([ratio('4:3'), ratio(' 3 x 4 '), ratio('16/0'), ratio('0:9'), ratio('', { width: 10, height: 2 })]).toEqual([4 / 3, 0.75, 2, 2, 5]);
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
