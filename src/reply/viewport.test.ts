/*
 * Checks when the viewport calls its listeners, and where the bounds of nearness lie.
 */
import { expect, it, test, vi } from 'vitest';

import { createViewport, isNear } from './viewport';

test('the viewport tells of long ways and new heights only', () => {
  const viewport = createViewport();
  const told = vi.fn();
  const stop = viewport.subscribe(told);
  viewport.set(47, 0);
  expect(told).not.toHaveBeenCalled();
  viewport.set(48, 0);
  expect(viewport.get()).toEqual({ offset: 48, height: 0 });
  // Only 12 from the published 48, so nobody is told, but the offset is remembered: the resize
  // below publishes 60 with the new height.
  viewport.set(60, 0);
  viewport.resize(800);
  expect(viewport.get()).toEqual({ offset: 60, height: 800 });
  expect(told).toHaveBeenCalledTimes(2);
  stop();
  viewport.set(5000, 800);
  expect(told).toHaveBeenCalledTimes(2);
});

// The bounds are 2000 - 800 = 1200 and 2000 + 2 × 800 = 3600, and both count as near.
it.each([
  [{ y: 0, height: 1200 }, true],
  [{ y: 0, height: 1199 }, false],
  [{ y: 3600, height: 10 }, true],
  [{ y: 3601, height: 10 }, false],
  [null, true],
])('a row at %o is near the view from 2000 to 2800: %s', (layout, near) =>
  expect(isNear(layout, { offset: 2000, height: 800 })).toBe(near),
);
