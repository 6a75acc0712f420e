/*
 * Checks both ways: how labels are changed before the engine reads them, and how its drawing gets
 * the meant signs back.
 */
import { expect, it } from 'vitest';

import { drawnWords, withSafeLabels } from './label-signs';

it.each([
  ['A["Parse List<String>"]', 'A["Parse List<\u2060String>"]'],
  ['A["a<b and c>d"] --> B', 'A["a<\u2060b and c>d"] --> B'],
  ['A["one<br/>two <b>very <i>bold</i></b>"]', 'A["one<br/>two very bold"]'],
  ['A["&quot;R&amp;D&quot; #quot;"]', 'A["\u02baR&D\u02ba \u02ba"]'],
  ['A <--> B; C <|-- D; class E { <<interface>> }', 'A <--> B; C <|-- D; class E { <<interface>> }'],
])('%s is given to the engine as %s', (source, given) => expect(withSafeLabels(source)).toBe(given));

// 9999999 lies beyond the last code point, so it stays as written instead of throwing.
it('draws the signs that were meant', () => {
  expect(drawnWords('\u02baList<\u2060T>\u02ba &#35;1 &#9999999;')).toBe('"List<T>" #1 &#9999999;');
});
