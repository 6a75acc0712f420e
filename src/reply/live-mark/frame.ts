import { VIEW_BOX_HEIGHT } from '@/controls/petals';
import { clamp } from '@/foundation/clamp';

import { posesAt, SHUTTER_MS, type EngineState } from './engine';
import { KORVU_PETALS } from './measured-petals';
import { travelBetween, type Pose } from './poses';
import { trace } from './trace';

/** What to draw: a path for each exposure, the newest first, and the opacity that they share. */
export interface Frame {
  readonly paths: readonly string[];
  readonly alpha: number;
}

/** A moving mark is drawn in several exposures, spread over the time that a camera's shutter would be open. */
export const MAX_SHOTS = 6;
/** What the ground keeps where all of them lie over each other. */
const UNCOVERED = 0.02;
const FINEST_GRAIN = 0.9;

/** How far exposures may lie apart in a mark of so many device pixels: half a pixel, in units of its drawing. */
export const blurGrain = (pixels: number) => Math.max(FINEST_GRAIN, (0.5 * VIEW_BOX_HEIGHT) / pixels);

/** How many exposures leave no gaps behind the petal that moves farthest. */
function shotsBetween(from: readonly Pose[], to: readonly Pose[], isLooping: boolean, grain: number): number {
  'worklet';
  // On the ring all move alike.
  const compared = isLooping ? 1 : to.length;
  let farthest = 0;
  for (let index = 0; index < compared; index++) {
    farthest = Math.max(farthest, travelBetween(KORVU_PETALS[index]!, from[index]!, to[index]!));
  }
  return clamp(Math.ceil(farthest / grain), 1, MAX_SHOTS);
}

export function drawFrame(state: EngineState, now: number, calm: boolean, grain: number): Frame {
  'worklet';
  const isLooping = state.stage === 'loop';
  const poses = posesAt(state, now);
  const newest = trace(poses, isLooping);
  if (calm || state.stage === 'logo') return { paths: [newest], alpha: 1 };

  const oldest = posesAt(state, now - SHUTTER_MS);
  const shots = shotsBetween(oldest, poses, isLooping, grain);
  if (shots === 1) return { paths: [newest], alpha: 1 };
  const paths = [newest];
  for (let shot = 1; shot < shots - 1; shot++) {
    paths.push(trace(posesAt(state, now - (SHUTTER_MS * shot) / (shots - 1)), isLooping));
  }
  paths.push(trace(oldest, isLooping));
  return { paths, alpha: 1 - UNCOVERED ** (1 / shots) };
}
