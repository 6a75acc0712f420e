import { expect, it } from 'vitest';

import { detectCommandTrigger, insertWords, startMention, type Selected } from './draft-edits';

/** A text with its caret as "|", or its selection between two of them. */
function marked(text: string): [text: string, selected: Selected] {
  const [before = '', middle, after] = text.split('|');
  if (middle === undefined) return [text, null];
  if (after === undefined) return [before + middle, { start: before.length, end: before.length }];
  return [before + middle + after, { start: before.length, end: before.length + middle.length }];
}

const mark = ({ text, caret }: { text: string; caret: number }) => `${text.slice(0, caret)}|${text.slice(caret)}`;

it.each([
  ['|', 'hi|'],
  ['ab|cd', 'ab hi| cd'],
  ['abc |', 'abc hi|'],
  ['abc', 'abc hi|'],
  ['a |b c| d', 'a hi| d'],
  ['a|\nb', 'a hi|\nb'],
])('sets words apart from those around them: %j', (text, expected) => {
  expect(mark(insertWords(...marked(text), 'hi'))).toBe(expected);
});

it('takes a selection that was drawn backwards', () => {
  expect(insertWords('abcd', { start: 3, end: 1 }, 'hi').text).toBe('a hi d');
});

it.each([
  ['hello|', 'hello @|'],
  ['h|ell|o', 'h @|o'],
  ['say @ma|', 'say @ma|'],
  ['|', '@|'],
])('begins a mention: %j', (text, expected) => {
  expect(mark(startMention(...marked(text)))).toBe(expected);
});

it.each([
  ['see @ma|', { start: 4, char: '@', query: 'ma' }],
  ['/|', { start: 0, char: '/', query: '' }],
  ['a\n/mo|del', { start: 2, char: '/', query: 'mo' }],
  ['mail@ma|', null],
  ['and/or|', null],
  ['@ma |', null],
  ['|@ma', null],
])('finds what the caret’s word begins with: %j', (text, expected) => {
  const [plain, selected] = marked(text);
  expect(detectCommandTrigger(plain, selected?.start ?? 0)).toEqual(expected);
});
