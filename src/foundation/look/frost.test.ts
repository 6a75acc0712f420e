/*
 * Checks the memory of ready blurs and the two hooks that read it. Frosts here differ in radius
 * and veil but share one wallpaper key, so the radius alone decides whether two of them need the
 * same bitmap.
 */
import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it } from 'vitest';

import {
  bitmapKeyOf,
  forgetFrostReady,
  isFrostReady,
  markFrostReady,
  useFrostPending,
  useShownFrost,
  type Frost,
} from './frost';

const frost = (blurRadius: number, veil = 'white'): Frost => ({
  key: 'preset:dusk',
  source: 'dusk.jpg',
  blurRadius,
  veil,
});

// The ready list belongs to the module and would carry over into the next test.
beforeEach(() => act(forgetFrostReady));

it('keeps the last six blurred pictures, the ones marked again included', () => {
  expect(bitmapKeyOf(frost(16))).toBe('16|preset:dusk');
  // Marking 1 again moves it behind 6, so when 7 arrives the oldest is 2, and that one drops out.
  for (const radius of [1, 2, 3, 4, 5, 6, 1, 7]) markFrostReady(frost(radius));
  expect([1, 2, 3, 4, 5, 6, 7].filter((radius) => isFrostReady(frost(radius)))).toEqual([1, 3, 4, 5, 6, 7]);
});

it('shows the old blur under the new veil until the new blur is ready', () => {
  const { result, rerender } = renderHook(
    ({ wanted }: { wanted: Frost | null }) => ({ shown: useShownFrost(wanted), isPending: useFrostPending(wanted) }),
    { initialProps: { wanted: frost(16) as Frost | null } },
  );
  expect(result.current).toEqual({ shown: null, isPending: true });

  act(() => markFrostReady(frost(16)));
  expect(result.current).toEqual({ shown: frost(16), isPending: false });

  // Radius 24 isn't ready, so the old radius is expected with the new veil.
  rerender({ wanted: frost(24, 'black') });
  expect(result.current).toEqual({ shown: frost(16, 'black'), isPending: true });

  act(() => markFrostReady(frost(24, 'black')));
  expect(result.current).toEqual({ shown: frost(24, 'black'), isPending: false });

  rerender({ wanted: null });
  expect(result.current).toEqual({ shown: null, isPending: false });
});
