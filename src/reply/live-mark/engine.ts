import { clamp } from '@/foundation/clamp';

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
  tweenPose,
  type Pose,
} from './poses';

export type Mode = 'logo' | 'dots';

/**
 * The mark's motion. All poses follow from this and the time, so that dropped frames don't slow it. Times are in
 * milliseconds of the display's clock.
 */
export interface EngineState {
  readonly stage: 'logo' | 'toDots' | 'loop' | 'toLogo';
  /** When the petals set out for another stage. */
  readonly startedAt: number;
  /** When the ring's first round began. */
  readonly loopStartedAt: number;
  /** They set out for the dots from the mark at rest. */
  readonly fromRest: boolean;
  /** How they stood when they set out. */
  readonly departure: readonly Pose[];
  /** No time is known before the first frame. */
  readonly clocked: boolean;
}

/** How long a frame's exposure lasts. */
export const SHUTTER_MS = 18;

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

function poseAt(state: EngineState, petal: Petal, index: number, now: number): Pose {
  'worklet';
  const { stage, startedAt, loopStartedAt, fromRest, departure } = state;
  if (stage === 'logo') return atRest(petal);

  const toDots = stage === 'toDots';
  const delay = STAGGER_MS * (toDots ? petal.group : 11 - petal.clock);
  const progress = clamp((now - startedAt - delay) / (toDots ? TO_DOTS_MS : TO_LOGO_MS));
  if (!toDots || !fromRest)
    return tweenPose(departure[index]!, toDots ? onRing(petal) : atRest(petal), progress, toDots);

  // The ring hops already while the petals spin into it.
  const spin = korvuPose(petal, progress);
  const hop = loopPose(petal, now - loopStartedAt);
  const ring = onRing(petal);
  return { turn: spin.turn + hop.turn - ring.turn, radius: spin.radius + hop.radius - ring.radius, mix: spin.mix };
}

/** How all petals stand at a time. */
export function posesAt(state: EngineState, now: number): Pose[] {
  'worklet';
  if (state.stage !== 'loop') return KORVU_PETALS.map((petal, index) => poseAt(state, petal, index, now));
  // All dots move alike.
  const first = KORVU_PETALS[0]!;
  const { turn, radius, mix } = loopPose(first, now - state.loopStartedAt);
  const swept = turn - (first.slot - first.angle);
  return KORVU_PETALS.map(({ slot, angle }) => ({ turn: slot - angle + swept, radius, mix }));
}

/** Lets the motion begin with the first frame. */
export function clockIn(state: EngineState, now: number): EngineState {
  'worklet';
  return state.clocked ? state : { ...state, startedAt: now, loopStartedAt: now, clocked: true };
}

/** Turns the motion towards a mode, from wherever the petals stand. When calm, they are there at once. */
export function headFor(state: EngineState, mode: Mode, now: number, calm: boolean): EngineState {
  'worklet';
  const { stage } = state;
  const isForDots = stage === 'toDots' || stage === 'loop';
  if (isForDots === (mode === 'dots')) return state;
  if (calm) return { ...state, stage: mode === 'dots' ? 'loop' : 'logo', loopStartedAt: now };
  const fromRest = stage === 'logo';
  return {
    stage: mode === 'dots' ? 'toDots' : 'toLogo',
    startedAt: now,
    loopStartedAt: fromRest ? now + HOP_DELAY_MS - HOLD_MS : state.loopStartedAt,
    fromRest,
    departure: posesAt(state, now),
    clocked: true,
  };
}

/** Takes petals that have arrived to their new stage. */
export function advance(state: EngineState, now: number): EngineState {
  'worklet';
  const { stage, startedAt, fromRest, loopStartedAt } = state;
  if (stage === 'toDots' && now >= startedAt + LAST_TO_DOTS + TO_DOTS_MS) {
    return { ...state, stage: 'loop', loopStartedAt: fromRest ? loopStartedAt : now - HOLD_MS };
  }
  if (stage === 'toLogo' && now >= startedAt + LAST_TO_LOGO + TO_LOGO_MS) return { ...state, stage: 'logo' };
  return state;
}

/** Whether nothing moves any more until the mode changes. */
export function isSettled({ stage }: EngineState, calm: boolean): boolean {
  'worklet';
  return stage === 'logo' || (calm && stage === 'loop');
}

/** Whether the dots rest and their last motion has left the shutter: the frame on screen is still right. */
export function holdingDots({ stage, loopStartedAt }: EngineState, now: number): boolean {
  'worklet';
  const within = (now - loopStartedAt) % QUARTER_MS;
  return stage === 'loop' && within >= SHUTTER_MS && within < HOLD_MS;
}
