/*
 * Feeds a series of texts through one finder, as edits would, and collects the long pieces it
 * reports. A series matters because the finder remembers what was taken out earlier.
 */
import { expect, it } from 'vitest';

import { createLongPastes } from './long-pastes';

/**
 * 440 characters, and 480 in the other, so either is over the limit of 300.
 */
const LONG = 'long words '.repeat(40);
const OTHER = 'other words '.repeat(40);

it.each<[what: string, texts: string[], found: string[]]>([
  ['a paste', ['a ', `a ${LONG}`], [LONG]],
  ['300 characters', ['', 'x'.repeat(300)], []],
  ['301 characters', ['', 'x'.repeat(301)], ['x'.repeat(301)]],
  ['a letter in a long text', [`${LONG}${LONG}`, `${LONG}a${LONG}`], []],
  ['words that were cut and put elsewhere', [`a ${OTHER}b`, 'a b', `a b${OTHER}`], []],
  ['a paste that is undone and done again', ['', LONG, '', LONG], [LONG]],
  ['a paste over other words, undone', [OTHER, LONG, OTHER], [LONG]],
])('finds long pieces from elsewhere: %s', (_, [first = '', ...rest], found) => {
  // A new finder for each row, or pieces cut in one would be ignored in the next.
  const find = createLongPastes();
  let previous = first;
  const pieces = rest.map((next) => {
    // All is selected where nothing of the text stays.
    const isReplaced = previous !== '' && !next.startsWith(previous.slice(0, 2)) && next !== '';
    const piece = find(previous, next, isReplaced ? { start: 0, end: previous.length } : null);
    previous = next;
    return piece?.text;
  });
  // Steps that found nothing give undefined and are dropped.
  expect(pieces.filter((piece) => piece !== undefined)).toEqual(found);
});
