import { expect, test } from 'vitest';

import { shellFrame } from './shell-geometry';

const NO_SIDES = { left: 0, right: 0 };

test.each([
  [390, NO_SIDES, { docked: false, left: 0, width: 390, column: 390, gutter: 0, list: 320 }],
  [600, NO_SIDES, { docked: false, width: 600, list: 420 }],
  [759, NO_SIDES, { docked: false, width: 759, column: 720, gutter: 19 }],
  [760, NO_SIDES, { docked: true, left: 320, width: 440, list: 320 }],
  [1200, NO_SIDES, { docked: true, left: 320, width: 880, column: 720, gutter: 80 }],
  [844, { left: 47, right: 47 }, { docked: false, left: 47, right: 47, width: 750, column: 720, gutter: 15 }],
  [50, { left: 47, right: 47 }, { width: 0, column: 0, gutter: 0, list: 0 }],
])('a window %d wide with the sides %o', (width, sides, frame) => {
  expect(shellFrame(width, sides)).toMatchObject(frame);
});
