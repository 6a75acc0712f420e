import { DOCK_KEYBOARD_GAP } from '@/app-state/shell-geometry';

import { CAPTION } from './caption-sizes';

const CONTROLS = 68;

export const WINDOW = {
  width: 212,
  pad: 10,
  orb: 56,
  radius: 30,
  height: CONTROLS + CAPTION.small.height + 8,
  sessionsHeight: 58,
  captionWidth: 196,
} as const;

/** The pictures in the window. `extra` is what it grows by for them. */
export const CARD = { pad: 8, width: 196, height: 148, radius: 22, extra: 156 } as const;

const ABOVE_DOCK = 12;
const DECELERATION = 0.998;

/** 0 and 1 are at the top, 2 and 3 at the bottom; the odd ones on the right. */
export type Corner = 0 | 1 | 2 | 3;

interface WindowFrame {
  left: number;
  right: number;
  top: number;
  screenHeight: number;
  /** From the screen's bottom to the composer's dock. */
  dockBottom: number;
}

interface WindowRoom {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

interface Point {
  x: number;
  y: number;
}

/** Where the window may stand: over the dock, which may hold a draft of many lines, and which the keyboard lifts. */
export function windowRoom({ left, right, top, screenHeight, dockBottom }: WindowFrame, keyboard: number, dock: number): WindowRoom {
  'worklet';
  const below = Math.max(dockBottom, keyboard + DOCK_KEYBOARD_GAP) + dock + ABOVE_DOCK;
  return { left, right, top, bottom: screenHeight - below };
}

/** A window that is higher than the room stands at its top. */
export function cornerSpot(corner: Corner, room: WindowRoom, width: number, height: number): Point {
  'worklet';
  return {
    x: corner % 2 === 1 ? room.right - width : room.left,
    y: corner >= 2 ? Math.max(room.top, room.bottom - height) : room.top,
  };
}

/** The corner towards which the window is thrown. */
export function restingCorner(spot: Point, velocity: Point, room: WindowRoom, width: number, height: number): Corner {
  'worklet';
  const coasts = (DECELERATION / (1 - DECELERATION)) / 1000;
  const isRight = spot.x + width / 2 + velocity.x * coasts > (room.left + room.right) / 2;
  const isLow = spot.y + height / 2 + velocity.y * coasts > (room.top + room.bottom) / 2;
  return ((isLow ? 2 : 0) + (isRight ? 1 : 0)) as Corner;
}

/** How far the window must go sideways until nothing of it is seen. */
export function offscreenShift(corner: Corner, { left, right }: WindowFrame, width: number, screenWidth: number): number {
  'worklet';
  return corner % 2 === 1 ? screenWidth - right + width : -(left + width);
}
