/*
 * Follows one card through what `hearOfPull` stores and `useHeardPull` lays over it, up to the
 * clearing on sign-out.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';

import { forgetUser } from '@/foundation/forget-user';
import { readPullCard } from '@/message/pull-card';

import { readPrDetail } from '../records/detail';
import { hearOfPull, useHeardPull } from './heard-pulls';

const card = readPullCard({
  computerId: 'c',
  projectId: 'p',
  host: 'github.com',
  repository: 'acme/tools',
  number: 7,
  title: 'Mend it',
  url: 'https://github.com/acme/tools/pull/7',
  state: 'draft',
})!;

it('has all cards of a pull request follow what its host told, until they are written anew', () => {
  const stateOf = (state = card.state, more = {}) => renderHook(() => useHeardPull({ ...card, state, ...more })).result.current.state;
  const hear = (state: string, isDraft = false) => act(() => hearOfPull(card, readPrDetail({ number: 7, title: 'Mended', state, isDraft })!));
  const shown = renderHook(() => useHeardPull(card));

  hear('open');
  expect(shown.result.current).toMatchObject({ title: 'Mended', state: 'open' });
  // The news was stored against a card written as draft. A card written as closed keeps its own
  // state, and number 8 has another key.
  expect([stateOf(), stateOf('closed'), stateOf('draft', { number: 8 })]).toEqual(['open', 'closed', 'draft']);
  hear('merged');
  // A merge holds even for a card written as open, though the stored state is draft.
  expect([shown.result.current.state, stateOf('open')]).toEqual(['merged', 'merged']);
  act(forgetUser);
  expect(shown.result.current).toBe(card);
});
