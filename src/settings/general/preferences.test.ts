import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { usePreferencesField } from './preferences';

const { client, sent } = vi.hoisted(() => {
  const sent: { text: string; answer: () => void }[] = [];
  const mutation = (_reference: unknown, { text }: { text: string }) =>
    new Promise<void>((answer) => sent.push({ text, answer }));
  return { client: { mutation }, sent };
});

vi.mock('convex/react', () => ({ useConvex: () => client }));
vi.mock('@/foundation/backend/live-query', () => ({ useLiveQuery: () => ({ text: 'old' }) }));

it('sends the stored text again when another one is on its way', async () => {
  const { result } = renderHook(() => usePreferencesField());
  const leaveWith = (text: string) =>
    act(async () => {
      result.current.field.state.set(text);
      result.current.field.typed(text);
      void result.current.save();
    });
  await leaveWith('old ');
  await leaveWith('new');
  await leaveWith('new ');
  await leaveWith('old');
  expect(sent.map(({ text }) => text)).toEqual(['new', 'old']);
  await act(async () => sent.forEach(({ answer }) => answer()));
  expect(result.current.field.edit()).toBeUndefined();
});
