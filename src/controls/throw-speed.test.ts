/*
 * Feeds a finger's path into the track and checks the speed it is let go with, at a quick and a
 * slow pace of moves and after a rest.
 */
import { expect, it } from 'vitest';

import { throwSpeed, trackTo, type Track } from './throw-speed';

it.each<[finger: string, every: number, rests: number, speed: number]>([
  ['moves on a phone that keeps up', 8, 8, 1000],
  ['moves on a phone that is busy', 50, 50, 1000],
  ['has rested', 8, 200, 0],
])('knows how fast a finger was that %s', (_, every, rests, speed) => {
  let track: Track = [];
  // One point each millisecond to the right and upward makes 1000 and -1000 points a second.
  for (let time = 0; time <= 400; time += every) track = trackTo(track, { x: time, y: -time }, time);
  // A rest of 200 ms leaves no move within the last 120. The plain 0 is needed because toEqual
  // tells 0 from -0.
  expect(throwSpeed(track, 400 + rests)).toEqual({ x: speed, y: speed === 0 ? 0 : -speed });
});
