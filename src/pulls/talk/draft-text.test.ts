/*
 * Checks the text edits behind a comment: whom an "@" may mean, marks around a selection, a
 * filled-in mention and a quote at the end. `shown` folds text and caret into one string, so each
 * edit is pinned on both at once.
 */
import { expect, test } from 'vitest';

import type { MessageRecord } from '../records/message-record';
import { collapsed, insertAround, mention, peopleFor, quote } from './draft-text';

const PEOPLE = ['ola', 'Olga-2', 'ines'].map((login) => ({ login }));

/** The text with "|" where the caret is. */
const shown = ({ text, caret }: { text: string; caret: number }) => `${text.slice(0, caret)}|${text.slice(caret)}`;

test.each([
  ['@', ['ola', 'Olga-2', 'ines']],
  ['Hi @OL', ['ola', 'Olga-2']],
  ['Hi\n@olga-', ['Olga-2']],
  ['me@ol', []],
  ['@ola ', []],
])('after %j these may be meant: %j', (text, logins) => {
  expect(peopleFor(text, collapsed(text.length), PEOPLE).map(({ login }) => login)).toEqual(logins);
});

test('marks go around the words, and the caret where typing goes on', () => {
  expect(shown(insertAround('a word', { start: 2, end: 6 }, '**', '**'))).toBe('a **word|**');
  expect(shown(mention('Hi @ol, you', collapsed(6), PEOPLE[0]!))).toBe('Hi @ola |, you');
});

test('a quote goes to the end of what is written', () => {
  const message = { author: { login: 'ola' }, body: ' one\r\ntwo\n' } as MessageRecord;
  expect(shown(quote('', message))).toBe('@ola wrote\n> one\n> two\n\n|');
  expect(shown(quote('a', { ...message, author: null }))).toBe('a\n\n> one\n> two\n\n|');
});
