import { act, render, screen } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { expect, test, vi } from 'vitest';

import { formatThreadDate } from '@/foundation/thread-dates';
import type { ThreadSummary } from '@/thread-data/thread-summaries';

import { ThreadListContext, type ThreadListActions } from '../thread-list-context';
import { ThreadList } from './thread-list';

vi.mock('@clerk/expo', () => ({}));
const announced = vi.hoisted(() => vi.fn<(words: string | undefined) => void>());
vi.mock('@/controls/form/announced', () => ({ useAnnounced: announced }));
vi.mock('expo-router', () => ({ useRouter: () => ({}) }));
// Each row asks for its date once whenever it is drawn.
vi.mock('@/foundation/thread-dates', async (load) => {
  const dates = await load<typeof import('@/foundation/thread-dates')>();
  return { ...dates, formatThreadDate: vi.fn(dates.formatThreadDate) };
});

const SAFE = { top: 0, right: 0, bottom: 0, left: 0 };
const context = {} as ThreadListActions;
const props = { folders: [], running: new Set<string>(), visible: true, query: '', bottomInset: 0 };

test('of many threads only those in reach are drawn, and anew only those that changed', async () => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 800, scale: 1, fontScale: 1 });
  const threads = Array.from({ length: 2000 }, (_, index): ThreadSummary => {
    const id = `${index}`;
    return { id, title: `Thread ${id}`, createdAt: 0, updatedAt: -index, locked: false };
  });
  const list = (listed: readonly ThreadSummary[], activeThreadId: string | null) => (
    <SafeAreaInsetsContext value={SAFE}>
      <ThreadListContext value={context}>
        <ThreadList {...props} threads={listed} activeThreadId={activeThreadId} />
      </ThreadListContext>
    </SafeAreaInsetsContext>
  );
  const drawn = vi.mocked(formatThreadDate);
  const { rerender } = render(list(threads, null));
  await act(async () => {});
  expect(screen.getAllByText(/^Thread/).length).toBeLessThan(100);

  const drawnBy = (next: ReturnType<typeof list>) => {
    drawn.mockClear();
    rerender(next);
    return drawn.mock.calls.length;
  };
  const changed = threads.with(3, { ...threads[3]!, title: 'Changed' });
  expect(drawnBy(list(changed, null))).toBe(1);
  expect(screen.getByText('Changed')).toBeTruthy();
  expect(drawnBy(list(changed, '5'))).toBe(1);
  expect(drawnBy(list(changed, '6'))).toBe(2);
});

test.each([
  ['', undefined],
  ['tide', '2 results'],
  ['low', '1 result'],
  ['cliff', 'No results for “cliff”'],
])('says what a search for "%s" has found', async (query, words) => {
  const threads = ['High tide', 'Low tide', 'Dusk'].map((title, index) => ({ id: title, title, createdAt: 0, updatedAt: -index, locked: false }));
  render(
    <SafeAreaInsetsContext value={SAFE}>
      <ThreadListContext value={context}>
        <ThreadList {...props} query={query} threads={threads} activeThreadId={null} />
      </ThreadListContext>
    </SafeAreaInsetsContext>,
  );
  await act(async () => {});
  expect(announced).toHaveBeenLastCalledWith(words);
});
