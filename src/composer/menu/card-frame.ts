import { clamp } from '@/foundation/clamp';
import { lerp } from '@/foundation/lerp';
import type { Rect } from '@/platform/view-rects';

import type { MenuGeometry } from './geometry';
import { CARD_RADIUS, PANEL_RADIUS, SPECK } from './measures';

/**
 * What the menu looks like at each moment, as a function of how far its motions have come. Springs overshoot, so the
 * card may go a little past its place; what fades keeps within its bounds.
 */

/** The lowest panel that a search leaves above the keyboard, as long as there is room. */
const SEARCH_PANEL = 380;
/** Of the growth: */
const FACE_IN_FROM = 0.4;
const FACE_IN_BY = 0.8;
const CONTROLS_WITH_CARD = 0.85;
const ROWS_FROM = 0.4;
/** Of the turn into a panel: */
const ROWS_OUT_BY = 0.4;
const ROWS_SWELL = 0.04;
const PANEL_IN_FROM = 0.3;
const PANEL_IN_BY = 0.8;
const PANEL_SLIDE = 24;

const share = (value: number, from: number, by: number) => {
  'worklet';
  return clamp((value - from) / (by - from));
};

export const mixRect = (from: Rect, to: Rect, by: number): Rect => {
  'worklet';
  return {
    x: lerp(from.x, to.x, by),
    y: lerp(from.y, to.y, by),
    width: lerp(from.width, to.width, by),
    height: lerp(from.height, to.height, by),
  };
};

/** The panel, which a search raises above the keyboard. `keyboardHeight` is an offset upwards: minus the height. */
export const panelRectAt = (geometry: MenuGeometry, searching: number, keyboardHeight: number): Rect => {
  'worklet';
  const { panel, ceiling, screenHeight } = geometry;
  const by = clamp(searching);
  if (by === 0) return panel;
  const floor = Math.min(panel.y + panel.height, screenHeight + keyboardHeight - panel.x);
  const top = Math.max(ceiling, Math.min(panel.y, floor - SEARCH_PANEL));
  return mixRect(panel, { ...panel, y: top, height: Math.max(0, floor - top) }, by);
};

/** The two states of the rows card. */
export type RowsCard = Pick<MenuGeometry, 'menu' | 'dropped'>;

/** The rows card on its way from an earlier shape. */
export const rowsCardAt = (before: RowsCard, now: RowsCard, fit: number): RowsCard => {
  'worklet';
  if (fit === 1) return { menu: now.menu, dropped: now.dropped };
  return { menu: mixRect(before.menu, now.menu, fit), dropped: mixRect(before.dropped, now.dropped, fit) };
};

interface Progress {
  open: number;
  turn: number;
  drop: number;
  fit: number;
}

export const cardFrameAt = (geometry: MenuGeometry, panel: Rect, before: RowsCard, progress: Progress): Rect => {
  'worklet';
  const { menu, dropped } = rowsCardAt(before, geometry, progress.fit);
  const card = mixRect(mixRect(menu, dropped, progress.drop), panel, Math.max(0, progress.turn));
  const frame = mixRect(geometry.origin, card, Math.max(0, progress.open));
  return { ...frame, width: Math.max(SPECK, frame.width), height: Math.max(SPECK, frame.height) };
};

export const cardCorners = (turn: number, searching: number, foot: number) => {
  'worklet';
  const by = clamp(turn);
  return {
    top: lerp(CARD_RADIUS, PANEL_RADIUS, by),
    bottom: lerp(CARD_RADIUS, lerp(foot, PANEL_RADIUS, clamp(searching)), by),
  };
};

/** A small card is round. */
export const cornerAt = (frame: Rect, target: number) => {
  'worklet';
  return Math.min(target, frame.width / 2, frame.height / 2);
};

/** The controls of a panel come with the last of the growth, and are the first to leave. */
export const controlsPresence = (open: number) => {
  'worklet';
  return share(open, CONTROLS_WITH_CARD, 1);
};

export const rowsFaceAt = (open: number, turn: number) => {
  'worklet';
  const opened = Math.max(0, open);
  const turned = clamp(turn);
  return {
    opacity: share(opened, FACE_IN_FROM, FACE_IN_BY) * (1 - clamp(turned / ROWS_OUT_BY)),
    scale: lerp(ROWS_FROM, 1, opened) * (1 + ROWS_SWELL * turned),
  };
};

export const panelFaceAt = (open: number, turn: number) => {
  'worklet';
  return {
    opacity: share(Math.max(0, turn), PANEL_IN_FROM, PANEL_IN_BY) * share(Math.max(0, open), FACE_IN_FROM, 1),
    slide: PANEL_SLIDE * (1 - clamp(turn)),
  };
};
