/*
 * Pins the numbers that lay out a diagram: its backend key, the height of its card, its scale and
 * offset at rest, how far it can be dragged, and the height of its source text. The last test
 * samples mixed colours from both schemes.
 */
import { expect, it } from 'vitest';

import { diagramLook } from './look';
import { sourceHeight } from './source-height';
import { stageKey } from './stage-key';
import { fitView, panLimits, settledView, stageHeight } from './views';

const size = (width: number, height: number) => ({ width, height });
const lines = (count: number) => `${Array.from({ length: count }, () => 'a').join('\n')}\n`;

it('names a diagram as the backend knows it', () => {
  expect(stageKey('abc')).toBe('d7aigaz3');
  expect(stageKey('')).toBe('dztntfp0');
});

// The first row leaves 350 − 32 = 318 inside, so the scale is 0.795 and the height 239 + 32 = 271.
// The second gets 112 and is raised to 160, the third 1232 and is cut to 540.
it.each([
  [400, 300, 350, 271],
  [200, 80, 350, 160],
  [300, 1200, 350, 540],
  [600, 400, 688, 432],
])('gives a drawing of %i × %i in a card %i wide a height of %i', (width, height, card, stage) => {
  expect(stageHeight(size(width, height), card)).toBe(stage);
});

it('lays a drawing at rest in the middle, never enlarged, and keeps its edges within reach', () => {
  expect(fitView(size(200, 80), size(350, 160))).toEqual({ k: 1, x: 75, y: 40 });
  expect(fitView(size(2000, 100), size(350, 160))).toEqual({ k: 0.159, x: 16, y: 72 });

  const drawing = size(400, 300);
  const box = size(350, 271);
  const fit = fitView(drawing, box);
  expect(fit).toEqual({ k: 0.795, x: 16, y: 16 });
  // At twice its size the drawing is 800 wide, so minX is 350 − 800 − 16 = −466.
  expect(panLimits(drawing, box, 2)).toEqual({ minX: -466, maxX: 16, minY: -345, maxY: 16 });
  // The scale stops at 4. Shrinking about the middle moves x to 35, which the limits pull back to
  // 16.
  expect(settledView({ k: 5, x: 0, y: 0 }, drawing, box, fit)).toEqual({ k: 4, x: 16, y: 16 });
  expect(settledView({ k: 0.5, x: 100, y: 100 }, drawing, box, fit)).toEqual(fit);
});

it('gives a diagram’s text its height, also in large letters', () => {
  expect([1, 5, 12, 13].map((count) => sourceHeight(lines(count), 1))).toEqual([43, 119, 252, 256]);
  expect(sourceHeight(lines(5), 2)).toBe(148);
  expect(sourceHeight(' \n', 1)).toBe(0);
});

it('mixes the colours of both schemes', () => {
  expect(diagramLook('light').variables).toMatchObject({
    background: '#f2f2f2',
    primaryColor: '#e7e7e7',
    noteBkgColor: '#dddddd',
    nodeBorder: '#b6b6b6',
    lineColor: '#747474',
    pie8: '#e34948',
    cScale7: '#eec6c6',
    gitBranchLabel0: '#0d0d0d',
  });
  expect(diagramLook('dark').variables).toMatchObject({
    clusterBkg: '#252525',
    quadrant3Fill: '#2e2e2e',
    gridColor: '#404040',
    fillType0: '#264060',
    pieSectionTextColor: '#1c1c1c',
  });
});
