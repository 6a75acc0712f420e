import { clamp } from '@/foundation/clamp';

/** The little animations that stand for a thing while it is made. */
export type SceneKind = 'writing' | 'coding' | 'building' | 'drawing';

/** How the parts of a scene move. */
export type SceneMotion = 'write' | 'type' | 'pop' | 'rise';

/** A rounded bar, in the units of its scene. */
export interface ScenePart {
  x: number;
  y: number;
  width: number;
  height: number;
  radius: number;
}

export interface Scene {
  motion: SceneMotion;
  width: number;
  height: number;
  /** The length of one round, and how much later each part runs than the one before it, in milliseconds. */
  loop: number;
  step: number;
  parts: readonly ScenePart[];
}

const part = (x: number, y: number, width: number, height = 2, radius = 1): ScenePart => ({ x, y, width, height, radius });

const BAR_HEIGHTS = [18, 30, 22, 40, 28, 34, 16];
const BAR = { width: 8, gap: 5, radius: 2 };
const TALLEST = 40;

export const SCENES: Readonly<Record<SceneKind, Scene>> = {
  writing: {
    motion: 'write',
    width: 20,
    height: 20,
    loop: 1800,
    step: 160,
    parts: [part(0, 4, 20), part(0, 9, 20), part(0, 14, 12)],
  },
  coding: {
    motion: 'type',
    width: 20,
    height: 20,
    loop: 1800,
    step: 160,
    parts: [part(0, 2.5, 11), part(4, 7, 13), part(4, 11.5, 8), part(0, 16, 6)],
  },
  building: {
    motion: 'pop',
    width: 20,
    height: 20,
    loop: 1800,
    step: 180,
    parts: [part(0, 1, 20, 4, 1.5), part(0, 7, 8, 12, 1.5), part(10, 7, 10, 5, 1.5), part(10, 14, 10, 5, 1.5)],
  },
  drawing: {
    motion: 'rise',
    width: BAR_HEIGHTS.length * (BAR.width + BAR.gap) - BAR.gap,
    height: TALLEST,
    loop: 1400,
    step: 110,
    parts: BAR_HEIGHTS.map((height, i) => part(i * (BAR.width + BAR.gap), TALLEST - height, BAR.width, height, BAR.radius)),
  },
};

/** How much of the way between two points of the round is done, from 0 to 1. */
function along(phase: number, from: number, to: number) {
  'worklet';
  return clamp((phase - from) / (to - from));
}

function smoothOut(t: number) {
  'worklet';
  return 1 - (1 - t) ** 4;
}

/** Five equal jumps. */
function stepped(t: number) {
  'worklet';
  return Math.floor(5 * t) / 5;
}

function easeInOut(t: number) {
  'worklet';
  return t < 0.5 ? 2 * t ** 2 : 1 - (2 - 2 * t) ** 2 / 2;
}

/** A line grows from its left edge, stands, and fades. A width of nothing would confuse the phones' layout. */
function lineAt(phase: number, width: number, curve: (t: number) => number) {
  'worklet';
  const drawn = Math.max(0.001, curve(along(phase, 0, 0.28)));
  return {
    opacity: 1 - curve(along(phase, 0.78, 0.92)),
    transform: [{ translateX: (-width * (1 - drawn)) / 2 }, { scaleX: drawn }],
  };
}

/** A block pops up in its place, stands, and fades. */
function blockAt(phase: number) {
  'worklet';
  const grown = smoothOut(along(phase, 0, 0.22));
  return {
    opacity: phase < 0.22 ? grown : 1 - smoothOut(along(phase, 0.78, 0.92)),
    transform: [{ scale: 0.4 + 0.6 * grown }],
  };
}

/** A bar rises and sinks on its foot, and is never quite gone. */
function barAt(phase: number, height: number) {
  'worklet';
  const up = easeInOut(2 * Math.min(phase, 1 - phase));
  const tall = 0.3 + 0.7 * up;
  return {
    opacity: 0.35 + 0.55 * up,
    transform: [{ translateY: (height * (1 - tall)) / 2 }, { scaleY: tall }],
  };
}

/** The look of a part of the given size at a point of its own round, from 0 to 1. */
export function partAt(motion: SceneMotion, phase: number, width: number, height: number) {
  'worklet';
  if (motion === 'pop') return blockAt(phase);
  if (motion === 'rise') return barAt(phase, height);
  return lineAt(phase, width, motion === 'type' ? stepped : smoothOut);
}
