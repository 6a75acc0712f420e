/*
 * Checks which edits of a document or page count as past, first on plain messages and then through
 * the provider and its hook. The second part also requires the hook to return the very same
 * function while no edit has changed.
 */
import { renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test } from 'vitest';

import type { AssistantMessage } from '@/message/message';
import type { Phase } from '@/message/phases';
import type { DrawnRow } from '@/thread-data/merge-rows';

import { collectLatestEdits, isPastEdit, LatestEditsProvider, usePastEdits } from './latest-edits';

const reply = (id: string, ...phases: Phase[]): AssistantMessage => ({ id, role: 'assistant', content: '', createdAt: 0, phases });
const page: Phase = { kind: 'html', htmlId: 'h' };
const paper: Phase = { kind: 'document', documentId: 'd' };

test('only the newest successful edit of each thing stands', () => {
  const messages = [
    reply('a', paper, page, page),
    reply('b', paper, { ...paper, ok: false }, { ...paper, error: 'No room.' }),
    reply('c', { ...page, pending: true }),
  ];
  // The failed edits in `b` are passed over, so its first step stays the latest for the document.
  // The pending edit in `c` does count, and makes both page edits in `a` past ones.
  const latest = collectLatestEdits(messages);
  const past = messages.map(({ id, phases }) => phases.map((phase, index) => isPastEdit(latest, id, index, phase)));
  expect(past).toEqual([
    [true, true, true],
    [false, false, false],
    [false],
  ]);
});

test('a row that edits nothing leaves what the replies were given', () => {
  const rows = (...messages: AssistantMessage[]): DrawnRow[] => messages.map((message) => ({ key: message.id, message, streamId: null }));
  const first = reply('a', paper);
  // `wrapper` reads this variable when it renders, so assigning it and calling `rerender` gives
  // the provider new rows.
  let shown = rows(first);
  const wrapper = ({ children }: { children: ReactNode }) => (
    <LatestEditsProvider rows={shown} threadId="t">
      {children}
    </LatestEditsProvider>
  );
  const { result, rerender } = renderHook(() => usePastEdits('a'), { wrapper });
  const before = result.current;
  expect(before(paper, 0)).toBe(false);

  shown = rows(first, reply('b'));
  rerender();
  expect(result.current).toBe(before);

  shown = rows(first, reply('b', paper));
  rerender();
  expect(result.current(paper, 0)).toBe(true);
});
