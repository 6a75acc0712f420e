/*
 * Tests the expression language from text to result: computing values, conditions and assignments,
 * filling texts and addresses, and reading lists and numbers back. Most cases share one scope and
 * run in English. The last table repeats its checks under several locales, by changing the name
 * that the mocked number formatter reads, because a formatted number must still count as the same
 * number.
 */
import { afterEach, expect, it, test, vi } from 'vitest';

import { roundTo } from '@/foundation/round-to';

import { growthOf } from '../../../tests/growth';
import type { UiValue } from '../ui-values';

import { assignments, evaluate, passes } from './evaluate';
import { fillAddress, fillWords, interpolate, readNames } from './interpolate';
import { listIn, numberIn, numbersIn, valueIn } from './read-values';

/**
 * Hoisted because vi.mock moves above the imports, where an ordinary constant would not be set
 * yet. It is an object so that a test can change the name later.
 */
const locale = vi.hoisted(() => ({ name: 'en-US' }));
vi.mock('@/foundation/format-number', () => ({
  formatNumber: (value: number, options: Intl.NumberFormatOptions) =>
    new Intl.NumberFormat(locale.name, options).format(roundTo(value, options.maximumFractionDigits ?? 3)),
}));
// The name is shared by all tests, so a locale left behind would change the texts that the others
// expect.
afterEach(() => {
  locale.name = 'en-US';
});

/**
 * Holds the awkward cases on purpose: a number inside formatted text, a null, and a key that a
 * plain object would treat as its prototype.
 */
const scope = new Map<string, UiValue>([
  ['x', 3],
  ['price', '$1,200.50'],
  ['city', 'Rome'],
  ['cities', ['Rome', 'Oslo']],
  ['none', null],
  ['__proto__', 7],
]);

// Rows pin down binding as well as results: -2^2 is -(2^2), 2^3^2 is 2^9, and 7 - 2 - 1 groups
// from the left.
test.each<[string, UiValue]>([
  ['-2^2', -4],
  ['2^-1', 0.5],
  ['2^3^2', 512],
  ['7 - 2 - 1', 4],
  ['!x == 0 && 1 < 2 ? "a" : 0 ? "b" : "c"', 'a'],
  ['0 or x ? 1 : 2', 1],
  ['round(2.5) + round(-2.5)', 1],
  ['round(1234.5678, 2)', 1234.57],
  ['price == 1200.5', true],
  ['"10" + "5"', 15],
  ['"a" + 1234', 'a1,234'],
  ['true + null', undefined],
  ['1 / 0', undefined],
  ['gone == gone', false],
  ['none == null AND not gone', true],
  ['"b" > "a" and "10" > 9', true],
  ['contains(cities, "Oslo") && contains("x3", x)', true],
  ['len("a😀") + len(cities)', 5],
  ['max(1, "5", x)', 5],
  ['min()', undefined],
  ['pmt(0.01, 12, 1000) > 88.8 and pmt(0, 4, 100) == 25', true],
  ['if(x > 2, "yes", "no")', 'yes'],
  [String.raw`'it\'s'`, "it's"],
  ['{x * 2}', 6],
  ['Math.round(x / 2) + Math.PI > 5.1 && cities.length == 2', true],
  ['(x / 7).toFixed(2)', '0.43'],
  ['-x.toFixed(1) + 1', -2],
  ['constructor(1)', undefined],
  ['constructor', undefined],
  ['__proto__ + 1', 8],
  ['x = 1', undefined],
  ['"open', undefined],
])('%s is %j', (text, value) => {
  expect(evaluate(text, scope)).toEqual(value);
});

it('can’t be brought down by what is nested too deeply', () => {
  // The long sum makes a deep tree without deep recursion in the parser; the other texts make the
  // parser itself recurse. Both must end as unreadable.
  const nested = [Array(20_000).fill('1').join('+'), '('.repeat(20_000), '-'.repeat(20_000) + '1', 'a?'.repeat(20_000), 'f('.repeat(20_000)];
  for (const text of nested) {
    expect(evaluate(text, scope)).toBeUndefined();
    expect(interpolate(`{${text}}`, scope)).toBe(`{${text}}`);
  }
  // 200 terms stay under the depth limit of 300, so the limit doesn't hit ordinary long sums.
  expect(evaluate(Array(200).fill('1').join('+'), scope)).toBe(200);
});

it('lets through what can’t be read as a condition', () => {
  expect([undefined, ' ', '(', 'gone', '{x > 2}', 'none'].map((text) => passes(text, scope))).toEqual([true, true, true, false, true, false]);
});

it('fills in values, and waits for those that may still come', () => {
  const text = '{x}, {gone + 1}, {not an expression}, {1/0}, {-0.001}{cities} {';
  // An expression with an unknown name stays as written, while {1/0} reads no names and so shows a
  // dash for its missing value. With `waiting`, the unknown one becomes an ellipsis and the open
  // brace at the end is dropped.
  expect(interpolate(text, scope)).toBe('3, {gone + 1}, {not an expression}, –, 0Rome, Oslo {');
  expect(interpolate(text, scope, { waiting: true })).toBe('3, …, {not an expression}, –, 0Rome, Oslo ');
});

it('leaves out what only a script could work out', () => {
  expect(interpolate('{x.toFixed(2)} {cities.map((city) => city)}{x.constructor()}.', scope)).toBe('3.00 .');
});

it('changes one value after another', () => {
  // y is 8 because it sees the new x of 4. Division by zero gives no value, "a == 1" is no
  // assignment, and the semicolon within quotes splits its statement into two unreadable halves.
  expect([...assignments('x = x + 1; y = x * 2; gone = 1/0; a == 1; b = "1;2"; __proto__ = 1', scope)]).toEqual([
    ['x', 4],
    ['y', 8],
    ['__proto__', 1],
  ]);
});

test.each(['{x}](', '](a{x}', '{'])('fills in long texts quickly: %s', (text) => {
  expect(growthOf((times) => [fillWords(text.repeat(times), scope), readNames(text.repeat(times))], 5000)).toBeLessThan(1.5);
});

it('writes whole values into addresses', () => {
  const values = new Map<string, UiValue>([
    ['zip', 10001.5],
    ['q', 'R&D \ud800'],
    ['url', 'https://a.b/?c=d'],
  ]);
  // The lone surrogate is replaced by U+FFFD, whose UTF-8 bytes are EF BF BD; encodeURIComponent
  // would throw on it otherwise.
  expect(fillAddress(' https://a.b?zip={zip}&q={q}', values)).toBe('https://a.b?zip=10001.5&q=R%26D%20%EF%BF%BD');
  expect(fillAddress('{url}', values)).toBe('https://a.b/?c=d');
  expect(fillWords('{zip} [at {zip}](https://a.b?zip={zip}&x={zip + 1}) {zip}', values)).toBe(
    '10,001.5 [at 10,001.5](https://a.b?zip=10001.5&x=10002.5) 10,001.5',
  );
});

test.each(['en-US', 'de-DE', 'fr-FR', 'de-CH', 'ar-EG'])('computes with numbers that it has written out in %s', (name) => {
  locale.name = name;
  const values = new Map<string, UiValue>([
    ['p', 1234.567],
    ['list', 'a, b'],
    ['many', ['1', '2']],
  ]);
  const rounded = new Intl.NumberFormat(name, { minimumFractionDigits: 2 }).format(1234.5);
  expect(evaluate('number(1234.5, 2)', values)).toBe(rounded);
  // Twice 1234.5 plus 1 is 2470, which comes out only if the sum uses the numbers behind the
  // formatted texts.
  expect(evaluate('number(1234.5, 2) * 2 + money(1)', values)).toBe(2470);
  expect(evaluate('money(1234.5) > money(999)', values)).toBe(true);
  expect(numbersIn('{p},{p*2}, 1', values)).toEqual([1234.567, 2469.134, 1]);
  // The bars within the braces don't decide how the outer list is split. The value "3|| 4" is then
  // split by them, and its gap keeps a place as undefined.
  expect(numbersIn('1,,{if(p > 1, "3|| 4", 0)}', values)).toEqual([1, undefined, 3, undefined, 4]);
  expect(numberIn('{number(p, 1)}', values)).toBe(1234.567);
  expect(['4,5', '1.234,5', '0,125', '12’000', '١٢٫٥', '1,234,567'].map((text) => numberIn(text, values))).toEqual([4.5, 1234.5, 0.125, 12000, 12.5, 1234567]);
  expect(listIn('{list},{many}, x', values)).toEqual(['a', 'b', '1', '2', 'x']);
  // With a bar as separator, the comma in "a, b" no longer splits that value.
  expect(listIn('{list}|{if(p > 1, "c|d", 0)}', values)).toEqual(['a, b', 'c', 'd']);
  expect(valueIn('{p}', values)).toBe(1234.567);
  expect(numberIn('{100/3}%', values)).toBe(100 / 3);
  expect(numbersIn('${p},${p*2}', values)).toEqual([1234.567, 2469.134]);
  expect(listIn('~{p},~{p*2}', values)).toEqual([`~${interpolate('{p}', values)}`, `~${interpolate('{p*2}', values)}`]);
  expect(assignments('t = money(p * 12); m = t / 12', values).get('m')).toBeCloseTo(1234.567);
});
