import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import type { ServerRow } from '@/message/server-row';

import { createPlanReader, type IslandPlan } from './island-plan';
import { LEAVE_MS, LINGER_MS, useShownPlan } from './use-shown-plan';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const rowOf = (id: string, status: string, fields: Partial<ServerRow> = {}): ServerRow => ({
  id,
  role: 'assistant',
  content: '',
  createdAt: 1,
  status,
  phases: [{ kind: 'plan', steps: [{ title: 'One' }, { title: 'Two' }], current: 1 }],
  ...fields,
});
const planOf = (id: string, status: string) => createPlanReader()(rowOf(id, status))!;

function show(plan: IslandPlan | null) {
  const { result, rerender } = renderHook(useShownPlan, { initialProps: plan });
  const seen = () => result.current && [result.current.plan.id, result.current.leaving];
  return { rerender, seen, wait: (ms: number) => act(() => vi.advanceTimersByTime(ms)) };
}

it('shows a plan while it is worked at, and a while longer', () => {
  const { seen, rerender, wait } = show(planOf('a', 'streaming'));
  expect(seen()).toEqual(['a', false]);
  rerender(planOf('a', 'complete'));
  wait(LINGER_MS - 1);
  expect(seen()).toEqual(['a', false]);
  wait(1);
  expect(seen()).toEqual(['a', true]);
  wait(LEAVE_MS);
  expect(seen()).toBeNull();
});

it('brings up no plan that was finished before, and leaves at once for a message that is sent', () => {
  const { seen, rerender, wait } = show(planOf('old', 'complete'));
  expect(seen()).toBeNull();
  rerender(planOf('b', 'streaming'));
  rerender(null);
  expect(seen()).toEqual(['b', true]);
  rerender(planOf('c', 'thinking'));
  expect(seen()).toEqual(['c', false]);
  wait(LEAVE_MS);
  expect(seen()).toEqual(['c', false]);
});

it('reads the plan of the newest message, and gives the same one until it changes', () => {
  const read = createPlanReader();
  const first = read(rowOf('a', 'streaming'));
  expect(first).toMatchObject({ id: 'a', live: true, view: { done: 1, total: 2 } });
  expect(read(rowOf('a', 'streaming', { content: 'more words' }))).toBe(first);
  expect(read(rowOf('a', 'streaming', { phases: [{ kind: 'plan', steps: [], current: 0 }] }))).toBeNull();
  expect(read(rowOf('u', '', { role: 'user', phases: undefined }))).toBeNull();
  expect(read(undefined)).toBeNull();
});
