/*
 * Checks what GlassSurface and GlassPane draw, both on the system's glass and without it. The
 * platform module is replaced by a stub whose flag a test sets before it renders, and whose
 * GlassView records its props and draws nothing. The first test reads those records, the second
 * the computed styles of the flat layers.
 */
import { act, render } from '@testing-library/react';
import { makeMutable } from 'react-native-reanimated';
import { beforeEach, expect, it, vi } from 'vitest';

import { chooseAppearance } from '@/foundation/appearance';

import { GlassPane } from './glass-pane';
import { GlassSurface } from './glass-surface';

const glass = vi.hoisted(() => ({ isThere: true, drawn: [] as Record<string, unknown>[] }));

vi.mock('@/platform/glass', () => ({
  // A getter, so that a component reads the flag anew at every draw and a test can switch it after
  // the import.
  get HAS_GLASS() {
    return glass.isThere;
  },
  GlassView(props: Record<string, unknown>) {
    glass.drawn.push(props);
    return null;
  },
}));

beforeEach(() => {
  glass.drawn.length = 0;
  act(() => chooseAppearance('light'));
});

it('passes the look on to the system’s glass', () => {
  glass.isThere = true;
  render(<GlassSurface radius={8} />);
  act(() => chooseAppearance('dark'));
  render(<GlassSurface radius={8} />);
  render(<GlassSurface radius={8} tint="red" interactive />);
  // The first surface stays mounted and may be drawn again when the appearance changes, so only
  // the first record and the last two have a sure place.
  const look = glass.drawn.map(({ colorScheme, tintColor, isInteractive }) => [colorScheme, tintColor, isInteractive]);
  expect(look[0]).toEqual(['light', 'rgba(251, 251, 251, 0.72)', false]);
  expect(look.slice(-2)).toEqual([
    ['dark', undefined, false],
    ['dark', 'red', true],
  ]);
});

it('draws a flat surface with its corners and rim where there is no glass', () => {
  glass.isThere = false;
  const flat = (element: React.ReactElement) => {
    const { container } = render(element);
    const surface = container.firstElementChild as HTMLElement;
    // GlassSurface puts its flat layer inside a wrapper, while GlassPane is the layer itself and
    // has no child.
    return getComputedStyle((surface.firstElementChild as HTMLElement | null) ?? surface);
  };
  const surface = flat(<GlassSurface radius={44} corners={{ topLeft: 10, bottomLeft: 10 }} rim={false} />);
  expect([surface.borderTopLeftRadius, surface.borderTopRightRadius]).toEqual(['10px', '44px']);
  expect([surface.borderBottomLeftRadius, surface.borderBottomRightRadius]).toEqual(['10px', '44px']);
  expect(surface.borderTopColor).not.toBe('rgba(0, 0, 0, 0.07)');

  const pane = flat(<GlassPane radius={makeMutable(-4)} footRadius={makeMutable(12)} />);
  expect([pane.borderTopLeftRadius, pane.borderBottomLeftRadius]).toEqual(['0px', '12px']);
  expect(pane.borderTopColor).toBe('rgba(0, 0, 0, 0.07)');
});
