/*
 * Checks the spring's step against a numeric integration, a fixed count of frames, and the states
 * in which it gives null for rest.
 */
import { expect, it } from 'vitest';

import { followStep, type SpringState } from '@/foundation/follow-step';

import { FOLLOW_OMEGA } from './follow-spring';

const step = (state: SpringState, end: number, seconds = 0.016) => followStep(state, end, seconds, FOLLOW_OMEGA);

function framesTo(end: number) {
  let state: SpringState | null = { at: 0, speed: 0 };
  let frames = 0;
  for (; state; frames += 1) {
    expect(state.at).toBeLessThanOrEqual(end);
    state = step(state, end);
  }
  // The step that gives null counts too, as the frame of the arrival.
  return frames;
}

it('moves as a critically damped spring does, whatever the length of the frame', () => {
  let at = 0;
  let speed = 300;
  // So many tiny steps over 0.05 s give the damped motion independently of `followStep`, which
  // must match it in a single step.
  const parts = 100_000;
  for (let part = 0; part < parts; part += 1) {
    speed += ((-2 * FOLLOW_OMEGA * speed - FOLLOW_OMEGA ** 2 * (at - 100)) * 0.05) / parts;
    at += (speed * 0.05) / parts;
  }
  const next = step({ at: 0, speed: 300 }, 100, 0.05)!;
  expect(next.at).toBeCloseTo(at, 2);
  expect(next.speed).toBeCloseTo(speed, 1);
});

it('arrives after the same number of frames as ever, without passing the end', () => {
  expect(framesTo(100)).toBe(47);
  expect(framesTo(1000)).toBe(63);
});

// Null ends a chase, so a NaN or Infinity must not keep it going.
it.each([
  ['it is there', { at: 99.6, speed: 7 }, 100],
  ['it would pass the end', { at: 99, speed: 5000 }, 100],
  ['the end is nowhere', { at: 0, speed: 0 }, Infinity],
  ['it is nowhere itself', { at: NaN, speed: 0 }, 100],
])('rests when %s', (_why, state, end) => expect(step(state, end)).toBeNull());
