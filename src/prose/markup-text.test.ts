import { expect, test } from 'vitest';

import { diffSections, displayMath, readingDirection, softBreaks } from './markup-text';

test.each([
  ['one  \n two', 'one two'],
  ['Which city?\nA) Paris\nB) London', 'Which city?\nA) Paris\nB) London'],
  ['Done:\n✅ Tests\n• Notes (see\nbelow)', 'Done:\n✅ Tests\n• Notes (see below)'],
])('the lines of %j read as %j', (text, shown) => expect(softBreaks(text)).toBe(shown));

test.each([
  ['$$ x^2 $$', 'x^2'],
  ['$$$$', ''],
  ['$$\nx', 'x'],
  ['$$x', null],
  ['costs $$', null],
  ['$x$', null],
  ['\\[ x^2 \\]', 'x^2'],
])('display math in %j is %j', (raw, source) => {
  expect(displayMath(raw)).toBe(source);
});

test('a long diff is cut after every 80 lines', () => {
  const lines = (count: number) => 'x\n'.repeat(count);
  expect(diffSections('x')).toEqual(['x']);
  expect(diffSections(lines(80)).map((section) => section.length)).toEqual([159, 0]);
  expect(diffSections(lines(170)).join('\n')).toBe(lines(170));
});

test.each([
  ['- **مرحبا** hello', 'rtl'],
  ['1. שלום', 'rtl'],
  ['> hello مرحبا', 'ltr'],
  ['- 中文', 'ltr'],
  ['- 42', 'ltr'],
])('%j reads %s', (text, direction) => {
  expect(readingDirection(text)).toBe(direction);
});
