import { expect, it } from 'vitest';

import { caretAfterEdit } from './caret-after-edit';

it.each([
  ['typed at the end', 'hello', 'hello!', 5, 6],
  ['typed at the caret', 'abc', 'aXbc', 1, 2],
  ['deleted before the caret', 'abcd', 'bcd', 3, 2],
  ['edited behind the caret', 'abc', 'abcd', 1, 1],
  ['cut away around the caret', 'abcdef', 'ab', 5, 2],
])('keeps the caret between its characters: %s', (_, before, after, caret, expected) => {
  expect(caretAfterEdit(before, after, caret)).toBe(expected);
});
