/*
 * Checks that the setting, read once at the start, then follows the system's events.
 */
import { act, renderHook } from '@testing-library/react';
import { AccessibilityInfo } from 'react-native';
// Loaded here, as it takes longer than a test may.
import 'react-native-reanimated';
import { expect, it, vi } from 'vitest';

it('follows the system’s setting while the app runs', async () => {
  // The spy must stand before the import below, since the module starts listening as it loads; its
  // handler is then called by hand.
  const listen = vi.spyOn(AccessibilityInfo, 'addEventListener');
  const { isReducedMotion, useReducedMotion } = await import('./reduced-motion');
  const { result } = renderHook(() => useReducedMotion());
  expect(result.current).toBe(false);

  const [event, report] = listen.mock.calls[0] as unknown as [string, (isReduced: boolean) => void];
  expect(event).toBe('reduceMotionChanged');
  act(() => report(true));
  expect([result.current, isReducedMotion()]).toEqual([true, true]);
});
