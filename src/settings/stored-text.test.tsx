/*
 * Checks when a field follows its stored text and when it holds on to what was typed. A small
 * harness rerenders the hook to stand for a change in storage, and the tests then read both the
 * shown value and the pending edit.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';

import { useStoredText } from './stored-text';

function startField(initial?: string) {
  const hook = renderHook(({ stored }: { stored?: string }) => useStoredText(stored), { initialProps: { stored: initial } });
  const field = () => hook.result.current;
  return {
    field,
    type: (text: string) =>
      act(() => {
        // Both calls are needed: saved and revert compare against the state, while typed marks the
        // field as edited.
        field().state.set(text);
        field().typed(text);
      }),
    store: (stored: string) => hook.rerender({ stored }),
  };
}

it('follows what is stored until the person types, and again once that is saved', () => {
  const { field, type, store } = startField();
  store('old');
  expect([field().value, field().edit()]).toEqual(['old', undefined]);
  type('mine');
  store('newer');
  expect([field().value, field().edit()]).toEqual(['mine', 'mine']);
  act(() => field().saved('mine'));
  store('newest');
  expect([field().value, field().edit()]).toEqual(['newest', undefined]);
});

it('gives up only the text that was refused', () => {
  const { field, type } = startField('stored');
  type('sent');
  type('sent and more');
  act(() => field().revert('sent'));
  expect(field().edit()).toBe('sent and more');
  act(() => field().revert('sent and more'));
  expect([field().value, field().edit()]).toEqual(['stored', undefined]);
});
