import { VIEW_BOX_HEIGHT } from '@/controls/petals';

import { clamp, lerp } from './easing';
import { DOT_RADIUS, OUTLINE_POINTS, polar, toRadians } from './geometry';
import { KORVU_PETALS, type Petal } from './measured-petals';
import {
  atRest,
  HOLD_MS,
  HOP_DELAY_MS,
  korvuPose,
  loopPose,
  onRing,
  QUARTER_MS,
  STAGGER_MS,
  TO_DOTS_MS,
  TO_LOGO_MS,
  travelBetween,
  tweenPose,
  type Pose,
} from './poses';

export type Mode = 'logo' | 'dots';

type Stage = 'logo' | 'toDots' | 'loop' | 'toLogo';

/** The mark's motion. Each pose follows from this and the time, so dropped frames don't slow it. Times are in milliseconds. */
export interface EngineState {
  readonly stage: Stage;
  /** When the way to the other stage began. */
  readonly startedAt: number;
  /** When the ring's rounds began. */
  readonly loopStartedAt: number;
  /** The way to the dots began at the mark at rest. */
  readonly fromRest: boolean;
  /** How the petals stood when they set out. */
  readonly departure: readonly Pose[];
  /** The times are those of the display's clock. */
  readonly clocked: boolean;
}

/** What to draw: the path of each exposure, the newest first, and the opacity that they share. */
export interface Frame {
  readonly paths: readonly string[];
  readonly alpha: number;
}

/** A frame with motion is drawn as several exposures over this time, as a camera's shutter would see it. */
export const MAX_SHOTS = 6;
const SHUTTER_MS = 18;
/** What is left of the ground where all exposures lie over each other. */
const UNCOVERED = 0.02;
const FINEST_GRAIN = 0.9;

const LAST_TO_DOTS = STAGGER_MS * Math.max(...KORVU_PETALS.map(({ group }) => group));
const LAST_TO_LOGO = STAGGER_MS * Math.max(...KORVU_PETALS.map(({ clock }) => 11 - clock));

export const startState = (mode: Mode): EngineState => ({
  stage: mode === 'dots' ? 'loop' : 'logo',
  startedAt: 0,
  loopStartedAt: 0,
  fromRest: true,
  departure: [],
  clocked: false,
});

/** How far exposures may lie apart in a mark so many device pixels high: half a pixel, in units of its drawing. */
export const blurGrain = (pixels: number) => Math.max(FINEST_GRAIN, (0.5 * VIEW_BOX_HEIGHT) / pixels);

/** Takes the time of the first frame for the motion's beginning. */
export function clockIn(state: EngineState, now: number): EngineState {
  'worklet';
  return state.clocked ? state : { ...state, startedAt: now, loopStartedAt: now, clocked: true };
}

/** Turns the motion towards a mode, from wherever the petals stand. */
export function headFor(state: EngineState, mode: Mode, now: number, calm: boolean): EngineState {
  'worklet';
  const { stage } = state;
  const isHeadingForDots = stage === 'toDots' || stage === 'loop';
  if (isHeadingForDots === (mode === 'dots')) return state;
  if (calm) return { ...state, stage: mode === 'dots' ? 'loop' : 'logo', loopStartedAt: now };
  const fromRest = stage === 'logo';
  return {
    stage: mode === 'dots' ? 'toDots' : 'toLogo',
    startedAt: now,
    // The first hop begins while the petals still gather.
    loopStartedAt: fromRest ? now + HOP_DELAY_MS - HOLD_MS : state.loopStartedAt,
    fromRest,
    departure: posesAt(state, now),
    clocked: true,
  };
}

/** Ends a way that is over. */
export function advance(state: EngineState, now: number): EngineState {
  'worklet';
  const { stage, startedAt, fromRest, loopStartedAt } = state;
  if (stage === 'toDots' && now >= startedAt + LAST_TO_DOTS + TO_DOTS_MS) {
    return { ...state, stage: 'loop', loopStartedAt: fromRest ? loopStartedAt : now - HOLD_MS };
  }
  if (stage === 'toLogo' && now >= startedAt + LAST_TO_LOGO + TO_LOGO_MS) return { ...state, stage: 'logo' };
  return state;
}

/** Whether nothing moves until the mode changes. */
export function isSettled({ stage }: EngineState, calm: boolean): boolean {
  'worklet';
  return stage === 'logo' || (calm && stage === 'loop');
}

/** Whether the dots rest and the last motion has left the shutter, so that the frame at hand stays right. */
export function holdingDots({ stage, loopStartedAt }: EngineState, now: number): boolean {
  'worklet';
  const within = (now - loopStartedAt) % QUARTER_MS;
  return stage === 'loop' && within >= SHUTTER_MS && within < HOLD_MS;
}

/** `grain` is how far exposures may lie apart. */
export function drawFrame(state: EngineState, now: number, calm: boolean, grain: number): Frame {
  'worklet';
  const poses = posesAt(state, now);
  const isLooping = state.stage === 'loop';
  const isStill = calm || state.stage === 'logo';
  const shutter = isStill ? poses : posesAt(state, now - SHUTTER_MS);
  const shots = isStill ? 1 : shotsFor(shutter, poses, isLooping, grain);

  const paths = [trace(poses, isLooping)];
  for (let shot = 1; shot < shots; shot++) {
    const isLast = shot === shots - 1;
    paths.push(trace(isLast ? shutter : posesAt(state, now - (SHUTTER_MS * shot) / (shots - 1)), isLooping));
  }
  return { paths, alpha: shots === 1 ? 1 : 1 - UNCOVERED ** (1 / shots) };
}

/** How many exposures it takes for the fastest petal to leave no gaps. */
function shotsFor(from: readonly Pose[], to: readonly Pose[], isLooping: boolean, grain: number): number {
  'worklet';
  // All dots move alike.
  const count = isLooping ? 1 : KORVU_PETALS.length;
  let farthest = 0;
  for (let index = 0; index < count; index++) {
    farthest = Math.max(farthest, travelBetween(KORVU_PETALS[index]!, from[index]!, to[index]!));
  }
  return clamp(Math.ceil(farthest / grain), 1, MAX_SHOTS);
}

/** How all petals stand at a time. */
function posesAt(state: EngineState, now: number): Pose[] {
  'worklet';
  if (state.stage !== 'loop') return KORVU_PETALS.map((petal, index) => poseAt(state, petal, index, now));
  const first = KORVU_PETALS[0]!;
  const { turn, radius, mix } = loopPose(first, now - state.loopStartedAt);
  const swept = turn - (first.slot - first.angle);
  return KORVU_PETALS.map(({ slot, angle }) => ({ turn: slot - angle + swept, radius, mix }));
}

function poseAt(state: EngineState, petal: Petal, index: number, now: number): Pose {
  'worklet';
  const { stage, startedAt, loopStartedAt, fromRest, departure } = state;
  if (stage === 'logo') return atRest(petal);

  const toDots = stage === 'toDots';
  const delay = STAGGER_MS * (toDots ? petal.group : 11 - petal.clock);
  const progress = clamp((now - startedAt - delay) / (toDots ? TO_DOTS_MS : TO_LOGO_MS));
  if (!toDots || !fromRest) return tweenPose(departure[index]!, toDots ? onRing(petal) : atRest(petal), progress, toDots);

  // The ring hops already while the petals spin into it.
  const spin = korvuPose(petal, progress);
  const hop = loopPose(petal, now - loopStartedAt);
  const ring = onRing(petal);
  return { turn: spin.turn + hop.turn - ring.turn, radius: spin.radius + hop.radius - ring.radius, mix: spin.mix };
}

/** A mix from here on is drawn as a true circle. */
const ROUND_FROM = 0.999;
/** A circle from its leftmost point on, counter-clockwise as all petals run, so that those on top of each other fill. */
const ARCS = `a${DOT_RADIUS} ${DOT_RADIUS} 0 1 0 ${2 * DOT_RADIUS} 0a${DOT_RADIUS} ${DOT_RADIUS} 0 1 0 ${-2 * DOT_RADIUS} 0Z`;

/** The path of all petals. On the ring one petal of each pair is enough. */
function trace(poses: readonly Pose[], isLooping: boolean): string {
  'worklet';
  let path = '';
  for (let index = 0; index < poses.length; index++) {
    const petal = KORVU_PETALS[index]!;
    if (!isLooping || !petal.hidden) path += tracePetal(petal, poses[index]!);
  }
  return path;
}

function tracePetal({ angle, outline, dot }: Petal, { turn, radius, mix }: Pose): string {
  'worklet';
  const [x, y] = polar(angle + turn, radius);
  if (mix >= ROUND_FROM) return `M${toHundredths(x - DOT_RADIUS)} ${toHundredths(y)}${ARCS}`;

  // This runs thousands of times a frame, so everything is counted in hundredths from the start and nothing is called.
  const cos = 100 * Math.cos(toRadians(turn));
  const sin = 100 * Math.sin(toRadians(turn));
  const left = 100 * x;
  const top = 100 * y;
  let path = '';
  for (let at = 0; at < 2 * OUTLINE_POINTS; at += 2) {
    const ownX = outline[at]!;
    const ownY = outline[at + 1]!;
    const dx = ownX + (dot[at]! - ownX) * mix;
    const dy = ownY + (dot[at + 1]! - ownY) * mix;
    const right = Math.round(left + dx * cos - dy * sin) / 100;
    const down = Math.round(top + dx * sin + dy * cos) / 100;
    path += `${at === 0 ? 'M' : 'L'}${right} ${down}`;
  }
  return `${path}Z`;
}

function toHundredths(value: number): number {
  'worklet';
  return Math.round(value * 100) / 100;
}
