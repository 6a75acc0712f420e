import { expect, it } from 'vitest';

import { attr, flag, listOf, toneOf, widthOf } from './attributes';
import { nameOf, rightOption, tabTitles } from './controls';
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
