/*
 * Checks `columnWidths` on Markdown tables that `lexBlocks` parses, plus the clamp and rounding in
 * `fitColumn`.
 */
import { expect, test } from 'vitest';

import { lexBlocks } from './lexer';
import { columnWidths, fitColumn } from './table-columns';

const widths = (markdown: string, scale = 1) =>
  columnWidths(lexBlocks(markdown)[0] as Parameters<typeof columnWidths>[0], scale);

test('a column is as wide as its widest cell, within limits', () => {
  // The 200 letters hit the upper limit of 240. The short last row holds the widest first cell:
  // about 67 points plus 34 for both insets and the spare gives 101.
  const table = `| a | b | digits | 漢 | Header |\n|-|-|-|-|-|\n| i | ${'x'.repeat(200)} | 0123456789 | 漢字漢字 | |\n| short row |`;
  expect(widths(table)).toEqual([
    // "short row" at size 15.
    Math.round((4 * 0.55 + 3 * 0.38 + 0.28 + 0.85) * 15 + 34),
    240,
    10 * 0.6 * 15 + 34,
    4 * 15 + 34,
    // Only here does the header decide, at size 13.
    Math.round((0.68 + 4 * 0.55 + 0.38) * 13 * 1.04 + 34),
  ]);
  expect(widths('| a |\n|-|\n| b |')).toEqual([64]);
});

test('widths grow with the text size of dense text only', () => {
  // A scale of 2 is capped at 1.35, and the 34 points are not scaled.
  expect(widths('| a |\n|-|\n| 0123456789 |', 2)).toEqual([Math.round(90 * 1.35 + 34)]);
  expect([fitColumn(63.6, 64, 240), fitColumn(100.5, 64, 240)]).toEqual([64, 101]);
});
