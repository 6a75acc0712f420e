import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { forgetKeptValues } from '@/foundation/kept-values';
import { LATE_MS } from '@/foundation/backend/tell-when-late';

import { saveLeftPreferences } from './left-preferences';
import { usePreferencesField } from './preferences';

const { client, sent, showAlert } = vi.hoisted(() => {
  const sent: { text: string; answer: () => void }[] = [];
  const mutation = (_reference: unknown, { text }: { text: string }) =>
    new Promise<void>((answer) => sent.push({ text, answer }));
  const connectionState = () => ({ isWebSocketConnected: false });
  return { client: { mutation, connectionState }, sent, showAlert: vi.fn() };
});

vi.mock('@/auth/signed-in-user', () => ({ signedInUserId: () => 'ana' }));
vi.mock('convex/react', () => ({ useConvex: () => client }));
vi.mock('@/platform/alert', () => ({ showAlert, dropAlerts: vi.fn() }));
vi.mock('@/foundation/backend/fresh-answer', () => ({ freshAnswer: async () => ({ text: elsewhere }) }));
vi.mock('@/foundation/backend/live-query', () => ({ useLiveQuery: () => ({ text: 'old' }) }));

let elsewhere = 'old';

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

it.each([
  ['saves at the next start what the app was closed over', 'old', undefined, ['typed']],
  ['asks first when another device has changed it since', 'newer', 'Keep mine', ['typed']],
  ['leaves what another device has written when the person says so', 'newer', 'Use the other text', []],
])('%s', async (_, stored, choice, expected) => {
  forgetKeptValues();
  sent.length = 0;
  showAlert.mockReset();
  elsewhere = stored;
  const { result } = renderHook(() => usePreferencesField());
  for (const typed of ['t', 'typed ']) act(() => result.current.field.typed(typed));

  const saved = saveLeftPreferences(client as never);
  if (choice !== undefined) {
    await vi.waitFor(() => expect(showAlert).toHaveBeenCalledOnce());
    const buttons = showAlert.mock.calls[0]![2] as { text: string; onPress: () => void }[];
    buttons.find(({ text }) => text === choice)?.onPress();
  }
  if (expected.length > 0) await vi.waitFor(() => expect(sent).toHaveLength(1));
  sent.forEach(({ answer }) => answer());
  await saved;
  expect(sent.map(({ text }) => text)).toEqual(expected);

  // It is done with.
  await saveLeftPreferences(client as never);
  expect(sent).toHaveLength(expected.length);
});
