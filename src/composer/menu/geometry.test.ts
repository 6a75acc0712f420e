/*
 * Checks the menu's layout, and the frames derived from it, against numbers worked out by hand.
 * `layoutMenu` turns a composer's surroundings and a count of rows into rectangles; the last test
 * passes such a geometry on to the frame functions. The tests share nothing but constant inputs,
 * so their order does not matter.
 */
import { expect, it } from 'vitest';

import { cardFrameAt, panelRectAt } from './card-frame';
import { layoutMenu, sameRowsCard } from './geometry';

const rect = (x: number, y: number, width: number, height: number) => ({ x, y, width, height });
const around = (capsule: ReturnType<typeof rect>, height = 844) => ({
  plus: rect(capsule.x + 2, capsule.y + 2, 44, 44),
  capsule,
  window: { width: 390, height },
  safeTop: 47,
  dockBottom: 33,
});
/**
 * The capsule ends at 763 + 48 = 811, exactly on the dock line of 844 - 33, so nothing is lifted.
 */
const RESTING = around(rect(12, 763, 366, 48));
/**
 * Ends at 472, which is 339 above the dock line and far past the 40 that count as lifted.
 */
const LIFTED = around(rect(12, 420, 366, 52));

it('stands on the capsule, and hangs over the keyboard when that is up', () => {
  expect(layoutMenu(RESTING, { rows: 6 })).toMatchObject({
    origin: rect(35.5, 786.5, 1, 1),
    menu: rect(12, 495, 250, 316),
    dropped: rect(12, 495, 250, 316),
    panel: rect(12, 389, 366, 422),
    lifted: false,
    footRadius: 24,
    ceiling: 111,
  });
  expect(layoutMenu(LIFTED, { rows: 6 })).toMatchObject({
    menu: rect(12, 389, 250, 316),
    panel: rect(12, 389, 366, 422),
    lifted: true,
    footRadius: 36,
  });
  // Ends at 771, exactly 40 above the dock line: the limit itself does not count as lifted.
  expect(layoutMenu(around(rect(12, 723, 366, 48)), { rows: 6 }).lifted).toBe(false);
});

it.each([
  [700, 380],
  [800, 400],
  [1000, 480],
])('a window of %i points has a panel of %i', (height, panel) => {
  // The panel takes half the window, held between 380 and 480: 700 would give 350, and 1000 would
  // give 500.
  expect(layoutMenu(around(rect(12, height - 81, 366, 48), height), { rows: 6 }).panel.height).toBe(panel);
});

it('keeps long cards below the top bar, and cards within a narrow capsule', () => {
  const { menu, dropped } = layoutMenu(RESTING, { rows: 7, dropRows: 20, width: 296 });
  // Seven rows need 7 × 50 + 16 = 366. Dropped down, 27 rows would need 1366, but only 811 - 111 =
  // 700 fit.
  expect([menu.height, dropped.y, dropped.height]).toEqual([366, 111, 700]);
  expect(layoutMenu(around(rect(12, 763, 200, 48)), { rows: 6 }).menu.width).toBe(200);
  expect(sameRowsCard(layoutMenu(RESTING, { rows: 6 }), layoutMenu(RESTING, { rows: 6, dropRows: 1 }))).toBe(false);
});

it('carries the card from the speck past its place, and the panel clear of the keyboard', () => {
  const geometry = layoutMenu(RESTING, { rows: 6 });
  const at = (open: number, turn = 0) =>
    cardFrameAt(geometry, geometry.panel, geometry, { open, turn, drop: 0, fit: 1 });
  expect([at(-0.1), at(0)]).toEqual([geometry.origin, geometry.origin]);
  expect([at(1), at(1, 1)]).toEqual([geometry.menu, geometry.panel]);
  expect(at(1.04).height).toBeGreaterThan(geometry.menu.height);

  expect(panelRectAt(geometry, 0, -300)).toBe(geometry.panel);
  expect(panelRectAt(geometry, 1, -300)).toEqual(rect(12, 152, 366, 380));
  // The floor is 844 - 600 - 12 = 232. The panel stops at the ceiling of 111, which leaves 121 of
  // its height.
  expect(panelRectAt(geometry, 1, -600)).toEqual(rect(12, 111, 366, 121));
  expect(panelRectAt(geometry, 1, -800).height).toBe(0);
});
