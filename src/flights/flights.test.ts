import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { flightAcross, flightEase, flightFill } from './flight-curves';
import { flightFate, isFarFlight, planFlight, ridesFlight } from './flight-plan';
import { afterFlight, flightsUnclaimed, launchFlight, peekFlight, takeFlight } from './flights';

const NOWHERE = { text: null, tiles: [] };
const square = (x: number, y: number, side: number) => ({ x, y, width: side, height: side });

beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }));
afterEach(() => void vi.useRealTimers());

it('keeps one flight for each send until it is taken or too old', () => {
  launchFlight('a', NOWHERE);
  vi.advanceTimersByTime(1000);
  launchFlight('a', { text: square(1, 2, 3), tiles: [] });
  expect(flightsUnclaimed.get()).toBe(1);
  vi.advanceTimersByTime(1000);
  expect(peekFlight('a')?.origin.text?.x).toBe(1);
  expect(takeFlight('a')?.localId).toBe('a');
  expect(takeFlight('a')).toBeNull();
  expect(flightsUnclaimed.get()).toBe(0);

  launchFlight('b', NOWHERE);
  vi.advanceTimersByTime(1500);
  expect(peekFlight('b')).toBeNull();
  expect(flightsUnclaimed.get()).toBe(0);
});

it.each([
  { what: 'one that began just now', began: 0, wait: 850 },
  { what: 'one under way', began: -400, wait: 450 },
  { what: 'one long over', began: -5000, wait: 0 },
  { what: 'one whose clock was set back an hour since', began: 3_600_000, wait: 850 },
])('waits $wait ms for the flight of $what', async ({ began, wait }) => {
  const over = vi.fn();
  void afterFlight(Date.now() + began).then(over);
  await vi.advanceTimersByTimeAsync(Math.max(0, wait - 1));
  expect(over).toHaveBeenCalledTimes(wait === 0 ? 1 : 0);
  await vi.advanceTimersByTimeAsync(1);
  expect(over).toHaveBeenCalledTimes(1);
});

it.each([
  { curve: flightEase, points: [[-0.01, 0], [0, 0], [0.1, 0.2497], [0.25, 0.6921], [0.5, 0.953], [1, 1]] as const },
  { curve: flightAcross, points: [[-1, 0], [0.1, 0.3835], [0.25, 0.6919], [0.5, 0.9216], [0.75, 0.9907], [2, 1]] as const },
  { curve: flightFill, points: [[0.72, 0], [0.85, 0.5], [0.98, 1], [1, 1]] as const },
])('$curve.name runs its course', ({ curve, points }) => {
  for (const [at, value] of points) expect(curve(at)).toBeCloseTo(value, 3);
});

const geometry = {
  page: { x: 0, y: 50, width: 390, height: 800 },
  row: { x: 16, y: 2000, width: 358, height: 160 },
  words: { x: 200, y: 120 },
  tiles: [square(250, 0, 100), square(150, 0, 50), square(0, 0, 0)],
  contentHeight: 2200,
  from: 1500,
};

it('lays the words and each tile of a row over their places in the composer', () => {
  const text = { x: 30, y: 790, width: 200, height: 24 };
  const plan = planFlight({ text, tiles: [square(20, 700, 4), square(80, 700, 200), square(140, 700, 40)] }, geometry)!;
  const inWindow = (x: number, y: number) => ({ x: 16 + x + plan.x, y: 50 + 2000 + y - 1500 + plan.y });
  expect(inWindow(200, 120)).toEqual({ x: 30, y: 790 });

  const [first, second, third] = plan.tiles;
  const centre = inWindow(250 + 50, 50);
  expect([centre.x + first!.x, centre.y + first!.y]).toEqual([22, 702]);
  expect([first!.scale, second!.scale, third]).toEqual([0.05, 2, null]);
});

it('lays a message without words over its first tile, and has no plan without one', () => {
  const plan = planFlight({ text: null, tiles: [square(20, 700, 50)] }, geometry)!;
  expect([plan.x, plan.y]).toEqual([45 - 316, 725 - 600]);
  expect(plan.tiles[0]).toEqual({ x: 0, y: 0, scale: 0.5 });
  expect(planFlight({ text: null, tiles: [] }, geometry)).toBeNull();
  expect(planFlight({ text: null, tiles: [square(20, 700, 50)] }, { ...geometry, tiles: [null] })).toBeNull();
});

it('lets a row fly no further than a page, and only between its answer and its landing', () => {
  expect([isFarFlight(0, 800, 800), isFarFlight(801, 0, 800)]).toEqual([false, true]);
  const rides = (answered: boolean, planned: boolean, landed: boolean) => ridesFlight(flightFate({ answered, planned, landed }));
  expect([rides(false, false, false), rides(true, true, false)]).toEqual([true, true]);
  expect([rides(true, false, false), rides(true, true, true)]).toEqual([false, false]);
});
