import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { LATE_MS } from '@/foundation/backend/tell-when-late';

import { usePreferencesField } from './preferences';

const { client, sent, showAlert } = vi.hoisted(() => {
  const sent: { text: string; answer: () => void }[] = [];
  const mutation = (_reference: unknown, { text }: { text: string }) =>
    new Promise<void>((answer) => sent.push({ text, answer }));
  const connectionState = () => ({ isWebSocketConnected: false });
  return { client: { mutation, connectionState }, sent, showAlert: vi.fn() };
});

vi.mock('convex/react', () => ({ useConvex: () => client }));
vi.mock('@/platform/alert', () => ({ showAlert }));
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

it('tells who has left the page that their words still wait for a connection', async () => {
  vi.useFakeTimers();
  const { result, unmount } = renderHook(() => usePreferencesField());
  act(() => {
    result.current.field.state.set('typed offline');
    result.current.field.typed('typed offline');
  });
  unmount();
  await vi.advanceTimersByTimeAsync(LATE_MS * 2);
  vi.useRealTimers();
  expect(showAlert).toHaveBeenCalledExactlyOnceWith(
    "Your preferences aren't saved yet",
    expect.stringContaining("couldn't reach Korvu"),
  );
});
