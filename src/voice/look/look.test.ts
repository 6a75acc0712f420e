/*
 * Checks the numbers behind the look of a call without a phone. The orb's motion is stepped by
 * hand, its shader is compiled by CanvasKit and drawn into a small surface whose pixels are read
 * back, and the stage and window geometry is compared with worked-out places.
 */
import fs from 'node:fs';
import { createRequire } from 'node:module';

import type { Skia as SkiaApi } from '@shopify/react-native-skia';
import { JsiSkApi } from '@shopify/react-native-skia/lib/module/skia/web/JsiSkia';
import initCanvas from 'canvaskit-wasm/bin/full/canvaskit';
import { expect, it } from 'vitest';

import { createOrbMotion, orbUniforms, stepOrbMotion, type OrbInputs } from './orb-motion';
import { ORB_SKSL } from './orb-shader';
import { stagePlaces } from './stage-places';
import { cornerSpot, offscreenShift, restingCorner, windowRoom } from './window-geometry';

const LISTENING: OrbInputs = { state: 'listening', inLevel: 0, theme: 'dark', background: [0, 0, 0], reduceMotion: false };

it.each([5, 20, 30, 60, 120])('comes to rest at %i frames a second', (rate) => {
  const motion = createOrbMotion('speaking', 0);
  // At 5 frames a second each step of 0.2 s is cut to 0.05, so the 100 frames amount to 5 s of
  // motion, still enough to settle.
  for (let frame = 0; frame < 20 * rate; frame += 1) stepOrbMotion(motion, 1 / rate, LISTENING);
  // This is the first listening bar in silence: centre at -0.48 and 0, half width 0.1, half height
  // 0.115.
  expect(motion.shapes.slice(0, 4).map((value) => Number(value.toFixed(3)))).toEqual([-0.48, 0, 0.1, 0.115]);
});

it('draws the orb in the colours of its mood, and nothing around it', async () => {
  const file = createRequire(import.meta.url).resolve('canvaskit-wasm/bin/full/canvaskit.wasm');
  const Skia = JsiSkApi(await initCanvas({ wasmBinary: fs.readFileSync(file) } as object)) as unknown as typeof SkiaApi;
  const effect = Skia.RuntimeEffect.Make(ORB_SKSL)!;
  const motion = createOrbMotion('speaking', 3);
  // A step of no time moves no spring, but the first step takes over the palette whole. Without it
  // the colours would still be zeros.
  stepOrbMotion(motion, 0, { ...LISTENING, state: 'speaking' });
  const uniforms: Record<string, number | number[]> = orbUniforms(motion, 40, 1);
  const names = Array.from({ length: effect.getUniformCount() }, (_, index) => effect.getUniformName(index));
  // A uniform missing on either side fails here, before the values are lined up below.
  expect([...names].sort()).toEqual(Object.keys(uniforms).sort());

  const surface = Skia.Surface.Make(40, 40)!;
  const paint = Skia.Paint();
  // The shader takes one flat list of numbers in the order of its own uniforms, so the names come
  // from the effect and not from the object's keys.
  paint.setShader(effect.makeShader(names.flatMap((name) => uniforms[name]!)));
  surface.getCanvas().drawPaint(paint);
  const pixels = surface.makeImageSnapshot().readPixels()!;
  // Four bytes a pixel, row after row: pixel 20, 20 starts at (20 * 40 + 20) * 4 = 3280.
  const pixel = (x: number, y: number) => [...pixels.slice((y * 40 + x) * 4, (y * 40 + x) * 4 + 4)];
  expect(pixel(2, 2)).toEqual([0, 0, 0, 0]);
  const [red, , blue, alpha] = pixel(20, 20);
  expect(alpha).toBe(255);
  expect(blue).toBeGreaterThan(red! + 40);
});

it('finds a place for everything on the stage', () => {
  expect(stagePlaces(600, 242)).toMatchObject({
    orbCenter: { alone: 246, pictures: 468 },
    underTop: { alone: 395, pictures: 544 },
    aloneScale: 1,
    picturesHeight: 384,
  });
  const carded = stagePlaces(600, 242, 132);
  // With pictures, the 132 of the cards comes off each place: 468 becomes 336, 544 becomes 412 and
  // 384 becomes 252.
  expect(carded).toMatchObject({ cardsHeight: 132, orbCenter: { pictures: 336 }, underTop: { pictures: 412 }, picturesHeight: 252 });
  expect([carded.orbCenter.alone, carded.underTop.alone, carded.cardsTop]).toEqual([204.32, 284.18, 324.18].map((y) => expect.closeTo(y, 5)));
  const disc = stagePlaces(600, 242, 132, { isDisc: true });
  // The words must start below the lower edge of the scaled disc.
  expect(disc.underTop.alone).toBeGreaterThanOrEqual(disc.orbCenter.alone + (242 * disc.aloneScale) / 2);
  expect(disc.cardsTop).toBeLessThanOrEqual(600 - 132);
  // On a phone held sideways the words end above the buttons.
  const { underTop, picturesHeight } = stagePlaces(237, 300);
  expect(underTop.alone).toBeLessThanOrEqual(237 - 80);
  expect(picturesHeight).toBeGreaterThan(100);
  const ended = stagePlaces(237, 300, 0, { words: 110 });
  for (const top of Object.values(ended.underTop)) expect(top).toBeLessThanOrEqual(237 - 110);
});

it('throws the window into the corner it flies to, clear of the keyboard and of a long draft', () => {
  const frame = { left: 12, right: 378, top: 100, screenHeight: 844, dockBottom: 17 };
  const room = windowRoom(frame, 0, 48);
  // The 60 is the draft's 48 and a gap of 12. With the keyboard up, 300 + 8 takes the place of the
  // dock's 17.
  expect(room.bottom).toBe(844 - 17 - 60);
  expect(windowRoom(frame, 300, 48).bottom).toBe(844 - 308 - 60);
  expect(windowRoom(frame, 0, 200).bottom).toBe(844 - 17 - 212);
  const spot = cornerSpot(0, room, 212, 98);
  const thrown = (x: number, y: number) => restingCorner(spot, { x, y }, room, 212, 98);
  // Corners count from the top left, row by row: 1 is top right, 2 is bottom left.
  expect([thrown(0, 0), thrown(1000, 0), thrown(0, 2000), thrown(1000, 2000)]).toEqual([0, 1, 2, 3]);
  // Higher than the room.
  expect(cornerSpot(3, windowRoom(frame, 600, 48), 212, 312)).toEqual({ x: 166, y: 100 });
  // On the left the window has to travel its margin and width, 12 + 212. On the right it stands at
  // 378 - 212 = 166, and 390 - 166 is 224 again.
  expect([offscreenShift(0, frame, 212, 390), offscreenShift(1, frame, 212, 390)]).toEqual([-224, 224]);
});
