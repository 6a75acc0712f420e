/*
 * Runs the mark's state machine on made-up times and checks its stages, its poses and the paths
 * drawn from them. `headFor` sets the direction and `advance` completes it once the time has come.
 * Neither changes the state it is given, so one state can be sampled at many times and in any
 * order.
 */
import { expect, it } from 'vitest';

import { advance, headFor, holdingDots, isSettled, posesAt, startState, type EngineState, type Mode } from './engine';
import { blurGrain, drawFrame } from './frame';
import { polar } from './geometry';
import { KORVU_PETALS } from './measured-petals';

const GRAIN = blurGrain(60);

const shapesIn = (path: string) => path.match(/M/g)?.length;
/** Where the petals stand on screen. */
const places = (state: EngineState, now: number) =>
  posesAt(state, now).map(({ turn, radius }, index) => polar(KORVU_PETALS[index]!.angle + turn, radius));

/** Lets the mark head for a mode until it is there, and tells when that was. */
function reach(mode: Mode, from: EngineState, start: number) {
  let state = headFor(from, mode, start, false);
  let now = start;
  // Going one millisecond at a time makes `took` exact to the millisecond.
  while (state.stage !== (mode === 'dots' ? 'loop' : 'logo')) state = advance(state, (now += 1));
  return { state, now, took: now - start };
}

it('turns twelve petals into eight dots and back', () => {
  const dots = reach('dots', startState('logo'), 1000);
  const logo = reach('logo', dots.state, 5000);
  expect([dots.took, logo.took]).toEqual([756, 768]);
  const shapes = [startState('logo'), headFor(startState('logo'), 'dots', 0, false), dots.state, logo.state].map(
    (state) => shapesIn(drawFrame(state, 2300, false, GRAIN).paths[0]!),
  );
  // The second state is drawn at 2300 ms, long after its petals have arrived, and still has twelve
  // shapes. The count follows the stage, which only `advance` moves on to the loop.
  expect(shapes).toEqual([12, 12, 8, 12]);
});

it('lets the ring hop while the petals still gather, and rest between the hops', () => {
  const { state } = reach('dots', startState('logo'), 0);
  const holds = Array.from({ length: 2400 }, (_, ms) => 756 + ms).filter((now) => holdingDots(state, now));
  // A rest of 240 ms begins at 1020, but its first 18 ms still show the last motion in the
  // exposure. That leaves 222 ms in each of two rests.
  expect([holds[0], holds.length]).toEqual([1020 + 18, 2 * (240 - 18)]);
  // These are the first and last milliseconds of one such rest.
  expect(drawFrame(state, 1038, false, GRAIN)).toEqual(drawFrame(state, 1259, false, GRAIN));
});

it.each([100, 330, 700])('turns round %d ms into a spin without a jump', (ms) => {
  const spinning = headFor(startState('logo'), 'dots', 0, false);
  const back = headFor(spinning, 'logo', ms, false);
  // Old and new motion are compared at the very moment of turning, where they must agree.
  expect(places(back, ms)).toEqual(places(spinning, ms));
  const again = headFor(back, 'dots', ms + 200, false);
  expect(places(again, ms + 200)).toEqual(places(back, ms + 200));
  expect(headFor(again, 'dots', ms + 300, false)).toBe(again);
});

it('is there at once and still when the person wants no motion', () => {
  const ring = headFor(startState('logo'), 'dots', 500, true);
  expect(drawFrame(ring, 900, true, GRAIN)).toMatchObject({ paths: [expect.any(String)], alpha: 1 });
  expect([isSettled(ring, true), isSettled(ring, false)]).toEqual([true, false]);
  expect(headFor(ring, 'logo', 600, true).stage).toBe('logo');
});

it('blurs fast motion with more exposures, which together cover the ground', () => {
  const spinning = headFor(startState('logo'), 'dots', 0, false);
  const frames = Array.from({ length: 75 }, (_, frame) => drawFrame(spinning, frame * 10, false, GRAIN));
  // Frames with equally many exposures share an entry, and the last one's alpha stays.
  const alphas = new Map(frames.map(({ paths, alpha }) => [paths.length, Number(alpha.toFixed(4))]));
  expect([...alphas].sort()).toEqual([
    [1, 1],
    [2, 0.8586],
    [3, 0.7286],
    [4, 0.6239],
    [5, 0.5427],
    [6, 0.479],
  ]);
  // The grain shrinks as the mark grows: 2.275 × 40 and 1.5167 × 60 both come to about 91. At 200
  // pixels that would give 0.455, but the result is 0.9.
  expect([40, 60, 200].map((pixels) => Number(blurGrain(pixels).toFixed(4)))).toEqual([2.275, 1.5167, 0.9]);
});

it('writes paths that a renderer reads', () => {
  const { paths } = drawFrame(headFor(startState('logo'), 'dots', 0, false), 300, false, GRAIN);
  const number = '-?\\d+(\\.\\d{1,2})?';
  // Each petal is a closed outline of 48 points, one move and 47 lines. A dot is two half circles
  // of radius 10.5, going 21 across and back.
  expect(paths[0]).toMatch(new RegExp(`^(M${number} ${number}(L${number} ${number}){47}Z){12}$`));
  expect(drawFrame(startState('dots'), 0, true, GRAIN).paths[0]).toMatch(
    new RegExp(`^(M${number} ${number}a10\\.5 10\\.5 0 1 0 21 0a10\\.5 10\\.5 0 1 0 -21 0Z){8}$`),
  );
});
