/*
 * Checks how the pages of one kind become a list, how several lists are merged, and which cursors
 * can be asked for.
 */
import { expect, it } from 'vitest';

import { cursorsToAsk, mergeStreams, pagedListOf, type Page } from './paging';

interface Item {
  id: string;
  createdAt: number;
}
/**
 * The id holds kind and time: `items('f', 9, 7)` gives f9 and f7.
 */
const items = (kind: string, ...times: number[]) => times.map((createdAt): Item => ({ id: `${kind}${createdAt}`, createdAt }));
/**
 * Without `next` the page is the last one of its list.
 */
const page = (list: Item[], next?: string): Page<Item> => ({ page: list, isDone: next === undefined, continueCursor: next ?? '' });
const idOf = ({ id }: Item) => id;

it('shows nothing before what may still come above it', () => {
  const files = pagedListOf(1, [page(items('f', 9, 7), 'a')]);
  const documents = pagedListOf(1, [page(items('d', 8, 7, 3))]);
  const merged = mergeStreams([files, documents], idOf);
  // The files go on after 7, so the cut is at 7 and d3 waits. At equal times the key decides,
  // which puts d7 before f7.
  expect(merged.items.map(idOf)).toEqual(['f9', 'd8', 'd7', 'f7']);
  expect(merged).toMatchObject({ more: true, holding: [0] });

  const grown = mergeStreams([pagedListOf(2, [page(items('f', 9, 7), 'a'), page(items('f', 5))]), documents], idOf);
  // Both lists are done now, so there is no cut and d3 appears.
  expect(grown.items.map(idOf)).toEqual(['f9', 'd8', 'd7', 'f7', 'f5', 'd3']);
  expect(grown).toMatchObject({ more: false, holding: [] });
});

it.each([
  ['the first page is on its way', [undefined], { loading: true, done: false }],
  ['the first page failed', [new Error('no')], { done: true, error: new Error('no') }],
  ['the next page is on its way', [page(items('f', 2), 'a'), undefined], { loadingMore: true, canLoadMore: false }],
  ['a later page failed', [page(items('f', 2), 'a'), new Error('no')], { done: true, error: null, items: items('f', 2) }],
])('when %s', (_, answers, expected) => {
  expect(pagedListOf(2, answers)).toMatchObject(expected);
});

it('asks for a page only once the one before it has come', () => {
  const first = page([], 'a');
  expect(cursorsToAsk(3, [first])).toEqual([null, 'a']);
  // The second answer is of no use while the first is missing, since a cursor is read from the
  // page just before.
  expect(cursorsToAsk(3, [undefined, page([], 'b')])).toEqual([null]);
  expect(cursorsToAsk(3, [first, page([])])).toEqual([null, 'a']);
});
