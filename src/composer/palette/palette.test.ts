import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import type { ListKey } from '@/platform/real-keyboard';
import type { MentionTarget } from '@/store/mentionables';

import { paletteHeight } from './palette-height';
import { paletteRows } from './palette-rows';
import { useCommandPalette } from './use-command-palette';

const target = (name: string, kind: MentionTarget['kind'] = 'app'): MentionTarget => ({ id: name, kind, name });
const TARGETS = [target('Gmail'), target('Maps'), target('Stories', 'skill')];
const ACTIONS = { onAddPhotos: vi.fn(), onAddFiles: vi.fn(), onBrowseStore: vi.fn() };

it.each([
  ['/', ['Add photos', 'Add files', 'Gmail', 'Maps', 'Stories', 'Browse the store']],
  ['@', ['Gmail', 'Maps', 'Stories', 'Browse the store']],
  ['@st', ['Stories', 'Browse the store']],
  ['/pdf', ['Add files']],
  ['/pd', []],
  ['@plugin', ['Gmail', 'Maps', 'Browse the store']],
])('offers for %s %j', (typed, titles) => {
  const trigger = { char: typed.charAt(0) as '/' | '@', query: typed.slice(1) };
  expect(paletteRows(trigger, TARGETS, ACTIONS).map(({ title }) => title)).toEqual(titles);
});

it.each([
  ['hi @gm there', 6, 'Gmail', 'hi @Gmail there', 10],
  ['@', 1, 'Maps', '@Maps ', 6],
  ['a /add b', 6, 'Add photos', 'a  b', 2],
])('puts what was chosen into %j', (text, caret, title, expected, place) => {
  const onReplace = vi.fn();
  const options = { text, caret, focused: true, targets: TARGETS, ranges: [], actions: ACTIONS, onReplace };
  const { result } = renderHook(() => useCommandPalette(options));
  act(() => result.current.choose(result.current.rows.find((row) => row.title === title)!));
  expect(onReplace).toHaveBeenCalledExactlyOnceWith(expected, place);
  expect(ACTIONS.onAddPhotos).toHaveBeenCalledTimes(title === 'Add photos' ? 1 : 0);
});

it('is closed behind a whole name, while a range is selected, and while nobody writes', () => {
  const options = { text: '@Maps', caret: 5, focused: true, targets: TARGETS, actions: ACTIONS, onReplace: vi.fn() };
  const isOpen = (change: object) =>
    renderHook(() => useCommandPalette({ ...options, ranges: [], ...change })).result.current.open;
  expect(isOpen({})).toBe(true);
  expect(isOpen({ ranges: [{ start: 0, end: 5, mention: TARGETS[1] }] })).toBe(false);
  expect(isOpen({ caret: null })).toBe(false);
  expect(isOpen({ focused: false })).toBe(false);
});

it('is used with the keys alone, which stay with the field until they have moved into the list', () => {
  const onReplace = vi.fn();
  const options = { text: '@', caret: 1, focused: true, targets: TARGETS, ranges: [], actions: ACTIONS, onReplace };
  const { result, rerender } = renderHook((change: object) => useCommandPalette({ ...options, ...change }));
  const press = (key: ListKey) => {
    let isTaken = false;
    act(() => void (isTaken = result.current.takeKey(key)));
    return [isTaken, result.current.marked];
  };
  expect(press('choose')).toEqual([false, null]);
  expect(press('previous')).toEqual([true, 'browse-store']);
  expect(press('next')).toEqual([true, 'mention:Gmail']);
  expect(press('next')).toEqual([true, 'mention:Maps']);
  expect(press('choose')[0]).toBe(true);
  expect(onReplace).toHaveBeenCalledExactlyOnceWith('@Maps ', 6);

  rerender({ focused: false });
  rerender({});
  expect(result.current.marked).toBeNull();

  expect(press('leave')[0]).toBe(true);
  expect(result.current.open).toBe(false);
  expect(press('leave')[0]).toBe(false);
  rerender({ text: '', caret: 0 });
  rerender({});
  expect(result.current.open).toBe(true);
});

it('leaves the top bar free, and always shows a row', () => {
  const room = { windowHeight: 800, top: 100, bottom: 308, composer: 120, rowHeight: 44 };
  expect(paletteHeight({ ...room, rows: 5.5 })).toBe(242);
  expect(paletteHeight({ ...room, rows: 3 })).toBe(132);
  expect(paletteHeight({ ...room, rows: 5.5, composer: 200 })).toBe(180);
  expect(paletteHeight({ ...room, rows: 5.5, bottom: 700 })).toBe(44);
});
