import { fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { expect, it, vi } from 'vitest';

import { TopBar, type TopBarProps } from './top-bar';

vi.mock('./thread-options', () => ({
  ThreadOptions: ({ onNewThread }: { onNewThread: () => void }) => <button onClick={onNewThread}>New thread</button>,
}));

it('begins a new chat with a double tap, and not one that is forgotten', () => {
  vi.useFakeTimers();
  const calls = { onThreadRemoved: vi.fn(), onOpenList: vi.fn(), onNewThread: vi.fn(), onToggleTemporary: vi.fn() };
  const bar = (threadId: TopBarProps['threadId']) => (
    <SafeAreaProvider initialMetrics={{ frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } }}>
      <TopBar hidden={false} temporary={false} threadId={threadId} {...calls} />
    </SafeAreaProvider>
  );
  const { rerender } = render(bar('t'));
  fireEvent.click(screen.getByRole('button', { name: 'New thread' }));
  rerender(bar(null));
  const toggle = () => fireEvent.click(screen.getByRole('switch', { name: 'Temporary chat' }));
  vi.advanceTimersByTime(150);
  toggle();
  expect([calls.onNewThread.mock.calls.length, calls.onToggleTemporary.mock.calls.length]).toEqual([1, 0]);
  vi.advanceTimersByTime(500);
  toggle();
  expect(calls.onToggleTemporary).toHaveBeenCalledOnce();
  vi.useRealTimers();
});
