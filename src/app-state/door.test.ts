import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';

import { createDoor } from './door';

test('of several hosts only the last one is asked, and the one below it again once that has gone', () => {
  const take = vi.fn();
  const door = createDoor<string>(take);
  expect(door.open('nobody')).toBe(false);

  const home = renderHook(() => door.useHost());
  expect(home.result.current).toBe(true);
  const above = renderHook(() => door.useHost());
  expect([home.result.current, above.result.current]).toEqual([false, true]);
  expect(door.open('a file')).toBe(true);
  expect(take.mock.calls).toEqual([['a file']]);

  act(() => above.unmount());
  expect(home.result.current).toBe(true);
});
