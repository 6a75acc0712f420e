import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { begunWords, writeWords } from '@/app-state/begun-words';

import { openMemory, refreshMemories } from './memory-store';
import { useMemoryForms } from './use-memory-forms';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => undefined }));
const nav = vi.hoisted(() => ({ path: ['memory', 'memory/edit:b'] }));
vi.mock('@/kit/pages/settings-nav', () => ({ useSettingsNav: () => nav }));

it('hands on what was begun of a memory that is gone, once its page is left and all memories are known', async () => {
  const lists = [{ memories: [], totalItems: 501 }, new Error('Offline'), { memories: [{ id: 'a', memory: 'Sails' }], totalItems: 1 }];
  const action = vi.fn(async () => {
    const list = lists.shift();
    if (list instanceof Error) throw list;
    return list ?? { sources: [] };
  });
  const client = { action } as unknown as Parameters<typeof openMemory>[0];
  const begun = () => [...begunWords.get().keys()];
  for (const id of ['a', 'b', 'new']) writeWords({ at: `form memory ${id}` }, { text: 'Rows', over: '' });

  const { rerender } = renderHook(useMemoryForms);
  nav.path = ['memory'];
  rerender();
  await act(() => refreshMemories(client));
  await act(() => refreshMemories(client));
  expect(begun()).toHaveLength(3);
  nav.path = ['memory', 'memory/edit:b'];
  await act(() => refreshMemories(client));
  expect(begun()).toHaveLength(3);
  nav.path = ['memory'];
  rerender();
  expect(begun()).toEqual(['form memory a', 'form memory new', expect.stringMatching('^message new:')]);
});
