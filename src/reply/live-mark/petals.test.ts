/*
 * Checks the numbers behind the mark's motion without rendering it: how petals are measured from
 * path text, how they pair up into dots, and which poses they pass through. Short made-up paths
 * test the reading and the measuring, while the real petals test the pairing, the winding and both
 * ends of each way. The easing is held against a library.
 */
import bezierEasing from 'bezier-easing';
import { expect, it } from 'vitest';

import { cubicBezier } from './easing';
import { DOT_RADIUS } from './geometry';
import { KORVU_PETALS, measurePetals } from './measured-petals';
import { areaOf, outlinePoints } from './outline';
import { atRest, korvuPose, loopPose, onRing, tweenPose, type Pose } from './poses';

/**
 * Adding 0 turns −0 into 0, which `toEqual` would tell apart.
 */
const rounded = ({ turn, radius, mix }: Pose) => [turn, radius, mix].map((value) => Math.round(value * 1e6) / 1e6 + 0);
const pairs = (numbers: readonly number[]) =>
  Array.from({ length: numbers.length / 2 }, (_, index) => [numbers[2 * index]!, numbers[2 * index + 1]!] as const);

it('finds a dot for each petal, two for one between the quarters of the clock', () => {
  expect(KORVU_PETALS.map(({ clock, slot, group, hidden }) => [clock, slot, group, hidden])).toEqual([
    [0, 45, 0, false],
    [1, 90, 1, false],
    [2, 90, 1, true],
    [3, 135, 2, false],
    [4, 180, 3, false],
    [5, 180, 3, true],
    [6, 225, 4, false],
    [7, 270, 5, false],
    [8, 270, 5, true],
    [9, 315, 6, false],
    [10, 360, 7, false],
    [11, 360, 7, true],
  ]);
});

it('draws every petal and its dot the same way round, so that those on top of each other cut no hole', () => {
  for (const { outline, dot } of KORVU_PETALS) {
    expect(areaOf(pairs(outline)).area).toBeLessThan(0);
    // A precision of −1 allows a difference below 5: the circle covers about 346.4, its 48 corners
    // about 345.4.
    expect(areaOf(pairs(dot)).area).toBeCloseTo(-Math.PI * DOT_RADIUS ** 2, -1);
  }
});

it('takes a petal that leans left of the top for the first', () => {
  const [petal] = measurePetals(['M70 20L60 20L60 30L70 30Z']);
  expect(petal).toMatchObject({ clock: 11 });
  const [top] = measurePetals(['M80 20L70 20L70 30L80 30Z']);
  // It is seen at 347.2 degrees, past the limit of 345, and so becomes −12.8. The remainder by 12
  // then makes its hour 0 and not 12.
  expect(top?.angle).toBeCloseTo(-12.8, 1);
  expect(top?.clock).toBe(0);
});

it('reads absolute commands and numbers with an exponent, and draws nothing for the rest', () => {
  // The small l is matched as a token but draws nothing, and its four numbers are passed over one
  // by one.
  expect(outlinePoints('M1e1-2.5L.5 3l9 9 4 4Z')).toEqual([
    [10, -2.5],
    [0.5, 3],
  ]);
  expect(outlinePoints('M0 0C0 10 10 10 10 0')).toHaveLength(49);
});

it.each([
  [0.42, 0, 0.35, 1],
  [0.3, 0, 0.2, 1],
  [0.9, 0, 0.1, 1],
])('eases as browsers do (%d, %d, %d, %d)', (x1, y1, x2, y2) => {
  const [own, other] = [cubicBezier(x1, y1, x2, y2), bezierEasing(x1, y1, x2, y2)];
  for (let x = 0; x <= 1; x += 0.01) expect(own(x)).toBeCloseTo(other(x), 3);
  expect([-0.1, 0, 1, 1.1].map(own)).toEqual([0, 0, 1, 1]);
});

it('leads from the mark to the ring, and around it from place to place', () => {
  for (const petal of KORVU_PETALS) {
    const ring = rounded(onRing(petal));
    expect(rounded(korvuPose(petal, 0))).toEqual(rounded(atRest(petal)));
    expect(rounded(korvuPose(petal, 1))).toEqual(ring);
    // 239 still lies within the rest of 240 ms, and 1200 wraps to 0. A negative time wraps too:
    // −18 becomes 1182.
    expect([0, 239, 1200].map((elapsed) => rounded(loopPose(petal, elapsed)))).toEqual([ring, ring, ring]);
    expect(rounded(loopPose(petal, -18))).toEqual(rounded(loopPose(petal, 1182)));
  }
});

it('sinks towards the middle the more a petal turns on its way', () => {
  const from = { turn: 0, radius: 50, mix: 0 };
  const half = (turn: number, toDots: boolean) => {
    // The ways ease unevenly, so the deepest point is looked for.
    const radii = Array.from(
      { length: 200 },
      (_, step) => tweenPose(from, { ...from, turn }, step / 200, toDots).radius,
    );
    return 50 - Math.min(...radii);
  };
  // The dip is 4 for each 90 degrees of turn, capped at twice that, so 270 gives 8 and not 12. On
  // the way back it is a quarter, 2.
  expect(
    [half(0, true), half(90, true), half(270, true), half(270, false)].map((dip) => Number(dip.toFixed(1))),
  ).toEqual([0, 4, 8, 2]);
});
