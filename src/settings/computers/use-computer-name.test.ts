import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { useDevices } from '@/code/computers/use-devices';
import { forgetUser } from '@/foundation/forget-user';

import { startTestBackend } from '../../../service/backend/testing';
import { functions } from '../../../service/functions';
import { withBackend } from '../../../tests/backend-provider';
import { useComputerName } from './use-computer-name';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
beforeEach(async () => void (service = await startTestBackend(functions)));
afterEach(async () => {
  cleanup();
  forgetUser();
  await service.close();
});

/** The page of a computer, once that is known. */
function usePage() {
  const [computer] = useDevices().computers;
  const name = useComputerName(computer ?? { id: 'studio', name: '' });
  return { stored: computer?.name, shown: name.state.get(), ...name };
}

it('shows the new name of a computer at once, and the old one with the reason when that is refused', async () => {
  const { result } = renderHook(usePage, { wrapper: withBackend(service.reactClient('ana')) });
  await waitFor(() => expect(result.current.stored).toBeTruthy());
  const before = result.current.stored!;
  const rename = (name: string) =>
    act(async () => {
      result.current.state.set(name);
      result.current.commit();
    });

  service.backend.switches.setTrap({ kind: 'fail', call: 'devices.rename', words: 'That name is taken.' });
  await rename(' Attic ');
  expect(result.current.shown).toBe('Attic');
  await waitFor(() => expect(result.current.error).toContain('taken'));
  expect(result.current.shown).toBe(before);

  await rename(' Attic ');
  expect(result.current).toMatchObject({ shown: 'Attic', error: null });
  await waitFor(() => expect(result.current.stored).toBe('Attic'));
  expect(result.current.shown).toBe('Attic');
});
