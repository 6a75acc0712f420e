/*
 * Carries the orb from one mood to the next and hands the result to the shader. stepOrbMotion
 * limits the time of a frame and runs advance once or twice, which changes the motion object in
 * place; orbUniforms then reads it. A motion needs one step, even of zero seconds, before it is
 * drawn, since its colours start as zeros.
 */
import type { OrbMood } from '@/app-state/voice-call';
import { clamp } from '@/foundation/clamp';

import { MOODS, ORB_PALETTES } from './orb-look';
import { orbShapes } from './orb-shapes';

/** A stall never throws the springs out. In seconds. */
const LONGEST_STEP = 0.05;
/** In longer steps the springs of the shapes would swing wider and wider. */
const STEADY_STEP = 0.025;

interface OrbMotion {
  /**
   * Seconds at full pace, for the shapes; unlike time and rotation, it isn't slowed by a mood or
   * by reduced motion.
   */
  clock: number;
  /** Of the colours. */
  time: number;
  rotation: number;
  /** The microphone's level, smoothed. */
  level: number;
  /**
   * The six numbers of a mood, in the order of MOODS, on their way to the current one.
   */
  feel: number[];
  feelVelocity: number[];
  /**
   * Four numbers for each of four shapes: centre x and y, then half width and half height.
   */
  shapes: number[];
  shapeVelocity: number[];
  colors: number[];
  background: number[];
  hasColors: boolean;
}

export interface OrbInputs {
  state: OrbMood;
  inLevel: number;
  theme: keyof typeof ORB_PALETTES;
  background: readonly number[];
  reduceMotion: boolean;
}

/** Two orbs never look alike. */
export const createOrbMotion = (mood: OrbMood = 'asleep', time = Math.random() * 50): OrbMotion => ({
  clock: 0,
  time,
  rotation: 0,
  level: 0,
  feel: [...MOODS[mood]],
  feelVelocity: MOODS[mood].map(() => 0),
  shapes: orbShapes(mood, 0, 0),
  shapeVelocity: new Array<number>(16).fill(0),
  colors: new Array<number>(15).fill(0),
  background: [0, 0, 0],
  hasColors: false,
});

/**
 * A critically damped spring: a higher omega gets there sooner. The velocity is updated first and
 * the value moves by the new one. At omega 17 this grows without end once a step passes about
 * 0.049 s, which is why a step of 0.05 is halved.
 */
function springTo(values: number[], velocities: number[], goals: readonly number[], omega: number, passed: number): void {
  'worklet';
  for (let i = 0; i < values.length; i += 1) {
    velocities[i]! += (omega ** 2 * (goals[i]! - values[i]!) - 2 * omega * velocities[i]!) * passed;
    values[i]! += velocities[i]! * passed;
  }
}

function moveTo(values: number[], goals: readonly number[], share: number): void {
  'worklet';
  for (let i = 0; i < values.length; i += 1) values[i]! += (goals[i]! - values[i]!) * share;
}

function advance(motion: OrbMotion, passed: number, { state, inLevel, theme, background, reduceMotion }: OrbInputs): void {
  'worklet';
  motion.clock += passed;
  springTo(motion.feel, motion.feelVelocity, MOODS[state], reduceMotion ? 8 : 13, passed);

  const level = clamp(inLevel);
  // Rises twice as fast as it falls: in 1/60 s it covers about 21% of the way up, but 11% of the
  // way down. The exponential keeps that pace the same at any frame rate.
  motion.level += (level - motion.level) * (1 - Math.exp(-passed * (level > motion.level ? 14 : 7)));
  const shapes = orbShapes(state, motion.clock, motion.level);
  springTo(motion.shapes, motion.shapeVelocity, shapes, reduceMotion ? 10 : 17, passed);

  const pace = reduceMotion ? 0.3 : 1;
  motion.time += passed * motion.feel[0]! * pace;
  motion.rotation += passed * motion.feel[1]! * pace;

  // The first step jumps to the palette, and later changes of theme fade.
  const share = motion.hasColors ? 1 - Math.exp(-passed * 5) : 1;
  moveTo(motion.colors, ORB_PALETTES[theme], share);
  moveTo(motion.background, background, share);
  motion.hasColors = true;
}

/** Moves the orb on, in place. */
export function stepOrbMotion(motion: OrbMotion, seconds: number, inputs: OrbInputs): void {
  'worklet';
  const passed = clamp(seconds, 0, LONGEST_STEP);
  const steps = passed > STEADY_STEP ? 2 : 1;
  for (let step = 0; step < steps; step += 1) advance(motion, passed / steps, inputs);
}

/** What the shader needs to draw the orb as it is now. */
export function orbUniforms({ time, rotation, feel, shapes, background, colors }: OrbMotion, size: number, pixelRatio: number) {
  'worklet';
  // The slices are copies, so later steps don't change uniforms already handed out. uK keeps a
  // floor because the shader divides by it.
  return {
    uT: time,
    uRot: rotation,
    uSize: [size, size],
    uPixelRatio: pixelRatio,
    uSwirl: feel[2]!,
    uWarp: feel[3]!,
    uDim: clamp(feel[4]!),
    uK: Math.max(0.01, feel[5]!),
    uS0: shapes.slice(0, 4),
    uS1: shapes.slice(4, 8),
    uS2: shapes.slice(8, 12),
    uS3: shapes.slice(12, 16),
    uBg: background.slice(),
    uC0: colors.slice(0, 3),
    uC1: colors.slice(3, 6),
    uC2: colors.slice(6, 9),
    uC3: colors.slice(9, 12),
  };
}
