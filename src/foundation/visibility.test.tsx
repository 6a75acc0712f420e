import { act, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, it, vi } from 'vitest';

import { PageShownContext, RowNearContext, useMotionVisible, usePagerGesture } from './visibility';

/**
 * Hoisted because `vi.mock` is moved above the imports, and its factory needs this object.
 */
const phone = vi.hoisted(() => ({ state: 'active', listeners: new Set<() => void>() }));

vi.mock('@/platform/app-state', () => ({
  appState: {
    get: () => phone.state,
    subscribe(listener: () => void) {
      phone.listeners.add(listener);
      return () => phone.listeners.delete(listener);
    },
  },
}));

function enter(state: string) {
  // The state must change before the listeners run, as they make the hook read it again.
  phone.state = state;
  act(() => phone.listeners.forEach((listener) => listener()));
}

it('shows motion on a plain screen while the app is active', () => {
  // Starts from a state other than "active", so that the first step below is a real change.
  enter('unknown');
  const { result, unmount } = renderHook(() => ({ isVisible: useMotionVisible(), gesture: usePagerGesture() }));
  const seen = ['active', 'inactive', 'active', 'background'].map((state) => {
    enter(state);
    return result.current.isVisible;
  });
  expect(seen).toEqual([true, false, true, false]);
  expect(result.current.gesture).toBeNull();
  unmount();
  // A listener left here would mean that unmounting didn't unsubscribe.
  expect(phone.listeners.size).toBe(0);
});

it.each([
  ['a far row of the shown page', [true], false, false],
  ['a near row of a hidden page', [false], true, false],
  ['a shown page within a hidden one', [false, true], true, true],
])('in %s', (_case, pages, isNear, expected) => {
  enter('active');
  // `reduceRight` wraps from the inside out, so the first entry becomes the outermost page. With
  // [false, true] the inner page is the nearest provider, and its true decides.
  const wrapper = ({ children }: { children: ReactNode }) =>
    pages.reduceRight<ReactNode>(
      (inner, isShown) => <PageShownContext value={isShown}>{inner}</PageShownContext>,
      <RowNearContext value={isNear}>{children}</RowNearContext>,
    );
  expect(renderHook(() => useMotionVisible(), { wrapper }).result.current).toBe(expected);
});
