import type { UserResource } from '@clerk/expo/types';
import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { useNameFields } from './use-name-fields';

const { kit, answers } = vi.hoisted(() => {
  const answers: (() => void)[] = [];
  const user = {
    id: 'ana',
    firstName: 'Ana',
    lastName: '',
    update: (changes: object) =>
      new Promise<void>((resolve) =>
        answers.push(() => {
          Object.assign(user, changes);
          resolve();
        }),
      ),
  };
  return { kit: { user }, answers };
});

vi.mock('@clerk/expo', () => ({ useClerk: () => kit }));

it('keeps the name that was typed last, though it is the one from before', async () => {
  const { result } = renderHook(() => useNameFields(kit.user as unknown as UserResource));
  const leaveWith = (name: string) =>
    act(async () => {
      result.current.first.state.set(name);
      result.current.first.typed(name);
      void result.current.commit();
    });
  await leaveWith('Anna');
  await leaveWith('Ana');
  while (answers.length > 0) await act(async () => answers.shift()?.());
  expect(kit.user.firstName).toBe('Ana');
  expect(result.current.first.value).toBe('Ana');
});
