/*
 * Pins down how raw Markdown is read before it is drawn: which line breaks stay, how lists are
 * numbered, what counts as display math, where diffs are cut and which way words run. Cases that
 * need tokens get them from the real lexer.
 */
import type { Tokens } from 'marked';
import { expect, test } from 'vitest';

import { lexBlocks } from './lexer';
import { diffSections, displayMath, hasOwnLines, listNumbers, readingDirection, softBreaks } from './markup-text';

test.each([
  ['one  \n two', 'one two'],
  ['Which city?\nA) Paris\nB) London', 'Which city?\nA) Paris\nB) London'],
  ['Which of them?\nA. Paris\nB. London', 'Which of them?\nA. Paris\nB. London'],
  ['Какой город?\nА) Париж\nБ) Лондон', 'Какой город?\nА) Париж\nБ) Лондон'],
  ['Obst,\nz. B. Äpfel', 'Obst, z. B. Äpfel'],
  ['Done:\n✅ Tests\n• Notes (see\nbelow)', 'Done:\n✅ Tests\n• Notes (see below)'],
])('the lines of %j read as %j', (text, shown) => expect(softBreaks(text)).toBe(shown));

// Marks count towards the length of the first line: "**Step 1**" gives 10 and " – Fold it" another
// 10, and 20 is below the limit of 50.
test.each([
  ['Roses are red,\nviolets are blue', true],
  ['**Step 1** – Fold it\n**Step 2** – Done', true],
  ['A sentence that somebody has broken to the width of a page goes on\nin the next line', false],
  ['One line', false],
])('whether the lines of %j are meant: %s', (text, areOwn) => {
  const [block] = lexBlocks(text);
  expect(hasOwnLines((block as Tokens.Paragraph).tokens)).toBe(areOwn);
});

// A number equal to the one before it makes the whole list count up from its start, so 1, 1, 1
// becomes 1, 2, 3.
test.each([
  ['2. b\n5. c\n7. a', [2, 5, 7]],
  ['3. c\n2. b\n1. a', [3, 2, 1]],
  ['1. a\n1. b\n1. c', [1, 2, 3]],
  ['4. a\n   - x\n\n5. b', [4, 5]],
])('the list %j has the numbers %j', (text, numbers) => expect(listNumbers(lexBlocks(text)[0] as Tokens.List)).toEqual(numbers));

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
  // The last line feed leaves an empty 81st line, which gets a section of its own. The first holds
  // 80 letters and the 79 feeds between them, so 159.
  expect(diffSections(lines(80)).map((section) => section.length)).toEqual([159, 0]);
  expect(diffSections(lines(170)).join('\n')).toBe(lines(170));
});

// Digits and list marks have no direction, so the first letter decides, and without one the text
// reads "ltr".
test.each([
  ['- **مرحبا** hello', 'rtl'],
  ['1. שלום', 'rtl'],
  ['> hello مرحبا', 'ltr'],
  ['- 中文', 'ltr'],
  ['- 42', 'ltr'],
])('%j reads %s', (text, direction) => {
  expect(readingDirection(text)).toBe(direction);
});
