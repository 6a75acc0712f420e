/*
 * Checks that pins change on the screen before the account has confirmed them, and that the
 * account has the last word. One test lets a save fail and then changes the pins from a second
 * client of the same account. The other pins a model while the connection is down. Both share one
 * test service but use different accounts.
 */
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';

import { holdToLine } from '@/foundation/backend/line';
import { forgetUser } from '@/foundation/forget-user';
import { showAlert } from '@/platform/alert';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { withBackend } from '../../tests/backend-provider';
import { loseLine } from '../../tests/lose-line';
import { toggleFavorite, useModelFavorites } from './model-favorites';

vi.mock('@clerk/expo', () => ({
  useAuth: () => ({ userId: 'ana' }),
  getClerkInstance: () => ({ user: { id: 'ana' } }),
}));
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
beforeAll(async () => void (service = await startTestBackend(functions)));
afterEach(() => {
  cleanup();
  forgetUser();
});
afterAll(() => service.close());

it('pins at once, and takes back what the account refuses', async () => {
  const client = service.reactClient('ana');
  const { result } = renderHook(() => useModelFavorites(), { wrapper: withBackend(client) });
  const pinned = () => [...result.current.pinned];
  // A toggle before the pins have loaded changes nothing: the standard five are still expected
  // below, without this key.
  await act(() => toggleFavorite(client, 'acme/early'));
  await waitFor(() => expect(result.current.loaded).toBe(true));
  expect(pinned()).toEqual(['Auto', 'Fast', 'Basic', 'Max', 'Image']);

  let saved = Promise.resolve();
  // With void the callback returns nothing, so act doesn't wait for the save and the next line
  // sees the pin while it is still under way.
  act(() => void (saved = toggleFavorite(client, 'acme/x')));
  expect(pinned()).toContain('acme/x');
  await act(() => saved);
  expect(pinned()).toContain('acme/x');

  // The same toggle now unpins, so the failure has to bring the pin back.
  service.backend.switches.setTrap({ kind: 'fail', call: 'modelFavorites.save', words: 'Out of order' });
  act(() => void (saved = toggleFavorite(client, 'acme/x')));
  expect(pinned()).not.toContain('acme/x');
  await act(() => saved);
  expect(pinned()).toContain('acme/x');
  expect(vi.mocked(showAlert).mock.calls[0]?.[0]).toBe("Couldn't save that to your account");

  const otherPhone = service.reactClient('ana');
  const { mutation } = await import('@/foundation/backend/reference');
  // The saved list replaces the pins as a whole, and "bogus", which is neither a catalog nor a
  // subscription key, is left out.
  await otherPhone.mutation(mutation('modelFavorites:save'), { keys: ['acme/x', 'sub:acme:y', 'bogus'] } as never);
  await waitFor(() => expect(pinned()).toEqual(['acme/x', 'sub:acme:y']));
});

it('pins also where the pins are only known from before the connection was lost', async () => {
  const client = holdToLine(service.reactClient('ben'));
  const open = () => renderHook(() => useModelFavorites(), { wrapper: withBackend(client) }).result;
  const before = open();
  await waitFor(() => expect(before.current.loaded).toBe(true));
  const back = await loseLine(service, client);
  cleanup();
  const result = open();
  // The hook was mounted anew without a connection, so these pins can only be the ones known from
  // before.
  expect(result.current.loaded).toBe(true);
  let saved = Promise.resolve();
  act(() => void (saved = toggleFavorite(client, 'acme/y')));
  expect([...result.current.pinned]).toContain('acme/y');
  // The save is awaited only after the connection is back, since it can't end before that.
  await back();
  await act(() => saved);
  await waitFor(() => expect([...result.current.pinned]).toContain('acme/y'));
});
