import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';

import { secureStore } from '@/platform/secure-store';

beforeEach(() => {
  vi.resetModules();
  // The phone itself is light.
  vi.stubGlobal('matchMedia', () => ({ matches: false, addEventListener() {}, removeEventListener() {} }));
});

async function start() {
  const appearance = await import('./appearance');
  const { useScheme } = await import('./theme/scheme');
  return { ...appearance, ...renderHook(() => [appearance.useAppearance(), useScheme()]) };
}

it.each([
  ['dark', ['dark', 'dark']],
  ['sepia', ['system', 'light']],
])('starts in the saved appearance "%s"', async (saved, expected) => {
  secureStore.set('appearance', saved);
  expect((await start()).result.current).toEqual(expected);
});

it('turns every screen at once, remembers the choice, and follows the phone again', async () => {
  const { chooseAppearance, result } = await start();
  expect(result.current).toEqual(['system', 'light']);
  act(() => chooseAppearance('dark'));
  expect(result.current).toEqual(['dark', 'dark']);
  await vi.waitFor(() => expect(secureStore.get('appearance')).toBe('dark'));
  act(() => chooseAppearance('system'));
  expect(result.current).toEqual(['system', 'light']);
});

it('turns with the other tabs of the browser', async () => {
  const { result } = await start();
  secureStore.set('appearance', 'dark');
  act(() => void dispatchEvent(new StorageEvent('storage', { key: 'korvu.secure.appearance' })));
  expect(result.current).toEqual(['dark', 'dark']);
});
