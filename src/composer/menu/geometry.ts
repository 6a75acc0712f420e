import { TOP_BAR_HEIGHT } from '@/app-state/shell-geometry';
import { clamp } from '@/foundation/clamp';
import type { Rect } from '@/platform/view-rects';

import { CARD_RADIUS, MENU_INSET, MENU_WIDTH, PANEL_RADIUS, ROW_HEIGHT, SPECK } from './measures';

/** Where the parts of a menu stand in the window. */
export interface MenuGeometry {
  /** What the card grows from. */
  origin: Rect;
  /** The card of rows. */
  menu: Rect;
  /** The same with the computers that it can drop down. */
  dropped: Rect;
  panel: Rect;
  /** The keyboard had raised the composer. */
  lifted: boolean;
  /** Of the panel's bottom corners. */
  footRadius: number;
  /** No card rises above it. */
  ceiling: number;
  screenHeight: number;
}

/** What the layout depends on, as measured when the menu opens. */
export interface Surroundings {
  plus: Rect;
  capsule: Rect;
  window: { width: number; height: number };
  safeTop: number;
  /** From the window's bottom to the dock. */
  dockBottom: number;
}

export interface MenuShape {
  rows: number;
  /** How many more there are while the computers are dropped down. */
  dropRows: number;
  width: number;
}

const NOWHERE: Rect = { x: 0, y: 0, width: 0, height: 0 };

export const NO_GEOMETRY: MenuGeometry = {
  origin: NOWHERE,
  menu: NOWHERE,
  dropped: NOWHERE,
  panel: NOWHERE,
  lifted: false,
  footRadius: CARD_RADIUS,
  ceiling: 0,
  screenHeight: 0,
};

/** A composer this much higher than at rest stands on the keyboard. */
const LIFTED_FROM = 40;
const BELOW_TOP_BAR = 8;
/** What a raised panel shows of itself above the capsule. */
const ABOVE_CAPSULE = 8;
const PANEL_SHARE = 0.5;
const LOWEST_PANEL = 380;
const HIGHEST_PANEL = 480;

/** What grows out of the plus button begins in its middle. */
export const speckIn = ({ x, y, width, height }: Rect): Rect => ({
  x: x + (width - SPECK) / 2,
  y: y + (height - SPECK) / 2,
  width: SPECK,
  height: SPECK,
});

export const menuHeightFor = (rows: number) => rows * ROW_HEIGHT + 2 * MENU_INSET;

/** Cards stand on the capsule's bottom edge, or on the dock's when the keyboard has raised the capsule. */
export function layoutMenu(
  { plus, capsule, window, safeTop, dockBottom }: Surroundings,
  { rows, dropRows = 0, width = MENU_WIDTH }: Partial<MenuShape> & { rows: number },
): MenuGeometry {
  const capsuleBottom = capsule.y + capsule.height;
  const dockLine = window.height - dockBottom;
  const lifted = dockLine - capsuleBottom > LIFTED_FROM;
  const base = lifted ? dockLine : capsuleBottom;
  const ceiling = safeTop + TOP_BAR_HEIGHT + BELOW_TOP_BAR;

  const panelHeight = clamp(window.height * PANEL_SHARE, LOWEST_PANEL, HIGHEST_PANEL);
  const panelTop = Math.max(
    ceiling,
    lifted ? Math.min(base - panelHeight, capsule.y - ABOVE_CAPSULE) : base - panelHeight,
  );

  const cardOf = (count: number): Rect => {
    const height = Math.min(menuHeightFor(count), base - ceiling);
    // A short card hangs from where the panel would begin, not down over the keyboard.
    const y = lifted ? Math.min(panelTop, base - height) : base - height;
    return { x: capsule.x, y, width: Math.min(capsule.width, width), height };
  };
  const menu = cardOf(rows);

  return {
    origin: speckIn(plus),
    menu,
    dropped: dropRows > 0 ? cardOf(rows + dropRows) : menu,
    panel: { x: capsule.x, y: panelTop, width: capsule.width, height: base - panelTop },
    lifted,
    footRadius: lifted ? PANEL_RADIUS : CARD_RADIUS,
    ceiling,
    screenHeight: window.height,
  };
}

const sameRect = (one: Rect, other: Rect) =>
  one.x === other.x && one.y === other.y && one.width === other.width && one.height === other.height;

export const sameRowsCard = (one: MenuGeometry, other: MenuGeometry) =>
  sameRect(one.menu, other.menu) && sameRect(one.dropped, other.dropped);
