import { expect, test } from 'vitest';

import type { Folder } from '@/thread-data/folders';
import type { ThreadSummary } from '@/thread-data/thread-summaries';

import type { ListItem } from './list-items';
import { endOf, placesBetween, placesOf } from './row-places';

const row = (key: string, collapsed = false): ListItem => ({
  kind: 'thread',
  key,
  thread: {} as ThreadSummary,
  indented: collapsed,
  active: false,
  running: false,
  collapsed,
});
const rows = (count: number) => Array.from({ length: count }, (_, index) => row(`${index}`));

test('of a long list only the rows in reach are drawn', () => {
  const places = placesOf(rows(5000), 1);
  expect(endOf(places)).toBe(250_000);
  expect(placesBetween(places, -800, 90).map(({ item }) => item.key)).toEqual(['0', '1']);
  expect(placesBetween(places, 100_010, 100_110).map(({ item }) => item.key)).toEqual(['2000', '2001', '2002']);
  expect(placesBetween(places, 249_960, 260_000).map(({ item }) => item.key)).toEqual(['4999']);
  expect(placesBetween([], 0, 800)).toEqual([]);
});

test('a project’s row grows with its text as a thread’s does', () => {
  const project: ListItem = { kind: 'folder', key: 'project', folder: {} as Folder, count: 0, open: true };
  expect(placesOf([project, row('thread')], 2).map(({ height }) => height)).toEqual([72, 72]);
});

test('a folded project takes no room, and doesn’t draw all that it holds', () => {
  const folded = Array.from({ length: 500 }, (_, index) => row(`in ${index}`, true));
  const places = placesOf([row('above'), ...folded, row('below')], 2);
  expect(places.at(-1)).toMatchObject({ item: { key: 'below' }, top: 72, height: 72 });
  expect(placesBetween(places, 0, 800).length).toBeLessThan(50);
});
