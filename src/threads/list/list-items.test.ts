import { expect, test } from 'vitest';

import { normalizeForSearch } from '@/foundation/search-text';
import type { ThreadSummary } from '@/thread-data/thread-summaries';

import { buildThreadListItems, type ListItem, type ListView } from './list-items';
import { createKeeper } from './stable-items';

const thread = (id: string, fields: Partial<ThreadSummary> = {}): ThreadSummary => ({
  id,
  title: id,
  createdAt: 0,
  updatedAt: 0,
  locked: false,
  ...fields,
});
const garden = { id: 'g', name: 'Garden', order: 0 };
const empty = { id: 'e', name: 'Empty', order: 1 };
const NONE = new Set<string>();

/** Each item in one word, such as "rose>" for an indented row and "rose>-" for a collapsed one. */
const drawn = (items: readonly ListItem[]) =>
  items
    .map((item) => {
      if (item.kind === 'heading') return `${item.leading ? '#' : '##'}${item.label}`;
      if (item.kind === 'folder') return `${item.folder.name}(${item.count})${item.open ? '' : '-'}`;
      if (item.kind === 'empty-folder') return 'nothing';
      return `${item.thread.id}${item.indented ? '>' : ''}${item.collapsed ? '-' : ''}`;
    })
    .join(' ');

const threads = [
  thread('loose', { updatedAt: 1 }),
  thread('rose', { folderId: 'g', updatedAt: 2 }),
  thread('newer', { updatedAt: 5 }),
  thread('ivy', { folderId: 'g', pinnedAt: 1 }),
  thread('first', { pinnedAt: 7 }),
  thread('second', { pinnedAt: 7 }),
  thread('lost', { folderId: 'gone', updatedAt: 3 }),
];

test.each<[string, Parameters<typeof buildThreadListItems>, string]>([
  ['nothing', [[], [], NONE, ''], ''],
  ['no projects', [[thread('a')], [], NONE, ' '], '#Conversations a'],
  [
    'projects before the others, and in each group the latest first',
    [threads, [garden, empty], NONE, ''],
    'Garden(2) ivy> rose> Empty(0) nothing ##Pinned first second ##Conversations newer lost loose',
  ],
  [
    'projects that were folded from the start',
    [threads.slice(0, 2), [garden, empty], new Set(['g', 'e']), ''],
    'Garden(1)- Empty(0)- ##Conversations loose',
  ],
  [
    'a project that has been folded since',
    [threads.slice(0, 2), [garden], new Set(['g']), '', new Set(['g'])],
    'Garden(1)- rose>- ##Conversations loose',
  ],
  [
    'what a search finds, wherever it is',
    [threads, [garden], new Set(['g']), 'O'],
    '#Pinned second ##Conversations lost rose loose',
  ],
])('lists %s', (_, args, expected) => {
  expect(drawn(buildThreadListItems(...args))).toBe(expected);
});

test('searches without capitals and accents, and takes blanks within the query as they are', () => {
  const found = (query: string) =>
    drawn(
      buildThreadListItems(
        ['Café au lait', 'cafe', 'ca fe', 'İstanbul'].map((title) => thread(title)),
        [],
        NONE,
        query,
      ),
    );
  expect(found('  CAFÉ ')).toBe('#Conversations Café au lait cafe');
  expect(found('a f')).toBe('#Conversations ca fe');
  expect(found('xyz')).toBe('');
  // Nothing is left of it: that is no search.
  expect(found('\u0301')).toContain('ca fe');
  expect(normalizeForSearch('Ångström ß')).toBe('angstrom ß');
  expect(['Istanbul', 'İstanbul', 'ISTANBUL', 'Kadıköy'].map(normalizeForSearch)).toEqual(['istanbul', 'istanbul', 'istanbul', 'kadikoy']);
});

test('keeps the items of everything that did not change', () => {
  const keep = createKeeper();
  const build = (list: readonly ThreadSummary[], view: ListView) =>
    keep(buildThreadListItems(list, [garden], NONE, '', NONE, view));
  const before = build(threads, { activeThreadId: 'loose', running: NONE });
  const changedAfter = (list: readonly ThreadSummary[], view: ListView) => {
    const known = new Set(build(threads, { activeThreadId: 'loose', running: NONE }));
    return drawn(build(list, view).filter((item) => !known.has(item)));
  };
  expect(before).toHaveLength(10);
  expect(changedAfter(threads, { activeThreadId: 'newer', running: NONE })).toBe('newer loose');
  expect(changedAfter(threads, { activeThreadId: 'loose', running: new Set(['rose']) })).toBe('rose>');
  expect(
    changedAfter(threads.with(0, { ...threads[0]!, title: 'New' }), { activeThreadId: 'loose', running: NONE }),
  ).toBe('loose');
});
