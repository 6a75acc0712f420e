import { expect, test } from 'vitest';

import { sideStrip } from './side-strip';

const LYING = { width: 800, height: 390 };

test.each([
  [{ right: 60, top: 0 }, LYING, { axis: 48, first: 144 }],
  [{ right: 60, top: 0 }, { width: 390, height: 800 }, { axis: 48, first: 194 }],
  [{ right: 59, top: 0 }, LYING, null],
  [{ right: 60, top: 1 }, LYING, null],
])('safe area %o in %o', (safe, window, place) => {
  expect(sideStrip(safe, window)).toEqual(place);
});
