/*
 * Checks that an insertion found between two texts really stands in the new one, and that taking
 * it out restores the old one. Random pieces cover the general rule, and fixed strings show the
 * ambiguous and the moved cases.
 */
import { assert, constantFrom, property, string, boolean } from 'fast-check';
import { expect, it } from 'vitest';

import { findInsertion, withoutInsertion } from './insertions';

it('finds any piece, and taking it out gives the text back as it was', () => {
  // The two emoji share their first UTF-16 unit, so a comparison unit by unit would stop in the
  // middle of a character. So few letters also make repeats at the seams likely.
  const piece = string({ unit: constantFrom('a', 'b', '😀', '😁', '\n') });
  assert(
    property(piece, piece, piece, piece, boolean(), (head, replaced, tail, pasted, isKnown) => {
      const previous = head + replaced + tail;
      const next = head + pasted + tail;
      const selection = isKnown ? { start: head.length, end: head.length + replaced.length } : null;
      const insertion = findInsertion(previous, next, selection);
      // Null is a valid answer here, as when the pasted piece is empty.
      if (!insertion) return;
      expect(insertion.text.isWellFormed() && insertion.replaced.isWellFormed()).toBe(true);
      expect(next.slice(insertion.start, insertion.start + insertion.text.length)).toBe(insertion.text);
      expect(withoutInsertion(next, insertion)?.text).toBe(previous);
    }),
  );
});

it('knows a piece by the selection that it replaced, and finds it where it has moved to', () => {
  // Without the selection the shared start would reach "a wo", and the piece found would be "w wo"
  // at 4.
  const insertion = findInsertion('a word', 'a wow word', { start: 2, end: 2 })!;
  expect(insertion).toEqual({ start: 2, text: 'wow ', replaced: '' });
  // The piece is no longer at 2, so a search finds it at 5.
  expect(withoutInsertion('so a wow word', insertion)).toEqual({ text: 'so a word', caret: 5 });
  expect(withoutInsertion('a word', insertion)).toBeNull();
  expect(findInsertion('abc', 'ac', null)).toBeNull();
});
