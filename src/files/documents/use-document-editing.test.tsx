import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import type { DocumentArtifact } from '@/message/artifacts';

import { SAVE_DELAY_MS } from './document-saves';
import { useDocumentEditing } from './use-document-editing';

const answers = vi.hoisted((): (() => void)[] => []);

vi.mock('convex/react', () => {
  const client = {
    query: async () => ({ content: 'a' }),
    mutation: () => new Promise<void>((resolve) => void answers.push(resolve)),
  };
  return { useConvex: () => client };
});

const documentWith = (content: string): DocumentArtifact => ({ type: 'document', id: 'one', title: '', format: 'markdown', content });

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('takes changes from elsewhere, but never an older text over what was typed', async () => {
  const { result, rerender } = renderHook(({ live }) => useDocumentEditing(documentWith(live)), { initialProps: { live: 'a' } });
  act(() => result.current.onChange('a typed'));
  await act(() => vi.advanceTimersByTimeAsync(SAVE_DELAY_MS));
  // Somebody else's text comes in while ours is on its way, which then takes its place.
  rerender({ live: 'theirs' });
  expect(result.current.getLatest()).toBe('a typed');
  await act(async () => answers.at(-1)!());
  expect(result.current.getLatest()).toBe('a typed');
  expect(result.current.content).toBe('a');
  rerender({ live: 'a typed' });
  expect(result.current.content).toBe('a typed');

  rerender({ live: 'restored' });
  expect(result.current.content).toBe('restored');
  expect(result.current.getLatest()).toBe('restored');
});
