import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { lockedStreamOf } from '@/locked/locked-streams';
import { showLockedTurn } from '@/locked/locked-turns';
import type { AssistantRow } from '@/thread-data/drawn-rows';

import { useLiveReply } from './live-reply';

vi.mock('convex/react', () => ({ useConvex: () => ({}), useConvexAuth: () => ({ isAuthenticated: true }) }));

it('draws a locked reply anew only for words that don’t come into view by themselves', () => {
  const message = { id: 'm', role: 'assistant', content: '', createdAt: 1, status: 'streaming', phases: [] } as const;
  const row = { key: 'm', message, streamId: lockedStreamOf('m') } as unknown as AssistantRow;
  showLockedTurn('m', 'Once');
  const takes = vi.fn((text: string) => text === 'Once upon');
  const drawn: string[] = [];
  const { rerender } = renderHook(() => void drawn.push(useLiveReply(row, takes).content));
  act(() => showLockedTurn('m', 'Once upon'));
  expect(drawn).toEqual(['Once']);
  rerender();
  act(() => showLockedTurn('m', 'Once upon a time'));
  expect(drawn).toEqual(['Once', 'Once upon', 'Once upon a time']);
});
