/*
 * Checks how paged cuts 100 keys into pages of at most 40, and which page ids last when the list
 * changes.
 */
import { expect, it } from 'vitest';

import { NO_PAGES, paged } from './list-pages';

const keys = Array.from({ length: 100 }, (_, index) => `row ${index}`);
const spans = (list: readonly string[], before = NO_PAGES) => paged(list, before).pages.map(({ id, from, to }) => [id, from, to]);

it('keeps rows on their pages when others come and go', () => {
  const first = paged(keys, NO_PAGES);
  expect(spans(keys)).toEqual([[0, 0, 40], [1, 40, 80], [2, 80, 100]]);
  // The new row can't join page 0, whose rows keep their id, so it gets page 3 to itself.
  expect(spans(['new', ...keys], first)).toEqual([[3, 0, 1], [0, 1, 41], [1, 41, 81], [2, 81, 101]]);
  expect(spans(keys.filter((key) => key !== 'row 40'), first)).toEqual([[0, 0, 40], [1, 40, 79], [2, 79, 99]]);
  expect(spans([...keys, 'last'], first).at(-1)).toEqual([2, 80, 101]);
});

it('names no page twice when the order changes', () => {
  const ids = spans(keys.toReversed(), paged(keys, NO_PAGES)).map(([id]) => id);
  expect(new Set(ids).size).toBe(ids.length);
  // Row 1 also belongs to page 0, but that id is already used, so the ids are 0, 2 and 3.
  const mixed = spans(['row 0', 'row 99', 'row 1'], paged(keys, NO_PAGES)).map(([id]) => id);
  expect(new Set(mixed).size).toBe(3);
});
