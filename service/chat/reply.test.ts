/*
 * Checks how a reply's text is cut into pieces and how a reply is picked up again from the text
 * written and the steps done.
 */
import { expect, test } from 'vitest';

import { piecesOf, restOf, type Part } from './reply';

test('text arrives whole, in pieces that keep characters together and end where paragraphs do', () => {
  // Each astronaut is two surrogate pairs with a joiner between them, so many cuts would fall
  // inside a pair if piecesOf didn't move them.
  const text = `${'One, two, three. '.repeat(20)}\n\n${'👩‍🚀 '.repeat(80)}\n\nThe end`;
  const pieces = [...piecesOf(text)];
  expect(pieces.map((piece) => piece.text).join('')).toBe(text);
  for (const [index, piece] of pieces.entries()) {
    expect(piece.text.isWellFormed()).toBe(true);
    expect(piece.text).not.toMatch(/\n\n./);
    // A piece is at most 60 long, plus one when its end would split a pair.
    expect(piece.text.length).toBeLessThanOrEqual(61);
    // Only the last piece may be shorter, being whatever text is left.
    if (index < pieces.length - 1) expect(piece.text.length).toBeGreaterThanOrEqual(5);
    expect(piece.wait).toBeGreaterThanOrEqual(50);
    expect(piece.wait).toBeLessThanOrEqual(150);
  }
});

test('wherever a reply is cut off, the rest of it follows', () => {
  const step = (kind: string): Part => ({ step: { kind } });
  const parts = [step('thought'), 'First. ', step('search'), step('fetch'), 'Second. ', { ends: 'error' } as const, 'Third.'];
  const after = (written: string, stepsDone: number) => restOf(parts, written, stepsDone).map((part) => (typeof part === 'string' ? part : 'step' in part ? part.step.kind : 'ends'));

  expect(after('', 0)).toEqual(['thought', 'First. ', 'search', 'fetch', 'Second. ', 'ends', 'Third.']);
  expect(after('', 1)).toEqual(['First. ', 'search', 'fetch', 'Second. ', 'ends', 'Third.']);
  expect(after('Fir', 1)).toEqual(['st. ', 'search', 'fetch', 'Second. ', 'ends', 'Third.']);
  // Two steps done means thought and search, so fetch comes next.
  expect(after('First. ', 2)).toEqual(['fetch', 'Second. ', 'ends', 'Third.']);
  expect(after('First. Sec', 3)).toEqual(['ond. ', 'ends', 'Third.']);
  // The break lies behind the written text, so it is skipped and not repeated.
  expect(after('First. Second. ', 3)).toEqual(['Third.']);
  expect(after('First. Second. Third.', 3)).toEqual([]);
  // Text that doesn't match the parts gets a closing sentence in place of the rest.
  expect(after('Something else', 1)).toEqual([expect.stringContaining('as far as this reply goes')]);
});
