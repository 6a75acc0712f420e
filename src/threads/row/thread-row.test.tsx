import { act, fireEvent, render, screen } from '@testing-library/react';
import { Pressable } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import type { MenuItem } from '@/controls/menu/menu-row';
import { CodeWaiting } from '@/thread-data/thread-marks';
import type { ThreadSummary } from '@/thread-data/thread-summaries';
import { UnsentThreads } from '@/thread-data/waiting-chats';

import { flattenMenu } from '../flatten-menu';
import { usePressWash } from './press-wash';
import { ThreadRow } from './thread-row';

vi.mock('@clerk/expo', () => ({}));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const thread: ThreadSummary = { id: 't', title: 'Tides', createdAt: 0, updatedAt: 0, locked: false };

test.each<[string, Partial<ThreadSummary>, { active?: boolean; running?: boolean }]>([
  ['Tides, New reply, today', { unseen: true }, {}],
  ['Tides, today', { unseen: true }, { active: true }],
  ['Tides, Replying, today', { unseen: true, code: { count: 3, state: 'asks' } }, { running: true }],
  ['Tides, Locked, Waiting for 3 Code sessions, today', { locked: true, code: { count: 3, state: 'asks' } }, {}],
  ['Tides, Waiting for Code, today', { id: 'waits' }, {}],
  ['Tides, Not sent yet, today', { id: 'unsent' }, { running: true }],
  ['Tides, Not sent yet, today', { waits: 'back' }, {}],
])('a row reads %j', (label, fields, { active = false, running = false }) => {
  render(
    <CodeWaiting value={new Set(['waits'])}>
      <UnsentThreads value={new Set(['unsent'])}>
        <ThreadRow
          sidebar
          thread={{ ...thread, ...fields }}
          dateLabel="today"
          active={active}
          running={running}
          menu={[]}
          onPress={() => {}}
          onPressIn={() => {}}
        />
      </UnsentThreads>
    </CodeWaiting>,
  );
  expect(screen.getByRole('button').getAttribute('aria-label')).toBe(label);
});

test('every entry of a menu that can be chosen is an action of its own', () => {
  const onPress = () => {};
  const items: MenuItem[] = [
    { key: 'pin', label: 'Pin', onPress },
    { key: 'title', label: 'Regenerate title', disabled: true, onPress },
    { key: 'move', label: 'Move to project', children: [{ key: 'new-folder', label: 'New project', onPress }] },
    { key: 'bare', label: 'Bare' },
  ];
  expect(flattenMenu(items).map(({ key, label }) => [key, label])).toEqual([
    ['pin', 'Pin'],
    ['new-folder', 'Move to project: New project'],
  ]);
});

function Pressed({ onOpen }: { onOpen: () => void }) {
  const { handlers } = usePressWash(onOpen);
  return <Pressable {...handlers} role="button" />;
}

test('a tap acts once its wash has been seen, and not at all when its row has gone', () => {
  const onOpen = vi.fn();
  const { unmount } = render(<Pressed onOpen={onOpen} />);
  const tap = () => {
    const row = screen.getByRole('button');
    fireEvent.keyDown(row, { key: 'Enter' });
    fireEvent.click(row);
  };
  tap();
  act(() => vi.advanceTimersByTime(40));
  expect(onOpen).not.toHaveBeenCalled();
  act(() => vi.advanceTimersByTime(10));
  expect(onOpen).toHaveBeenCalledTimes(1);
  tap();
  unmount();
  vi.advanceTimersByTime(100);
  expect(onOpen).toHaveBeenCalledTimes(1);
});
