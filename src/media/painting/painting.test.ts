/*
 * Draws with CanvasKit's WebAssembly build in Node, so that the picture levels and the shader are
 * checked by real pixels without a phone. One kit is made before the tests and shared by those
 * that draw. The last test needs no canvas and only steps through plain numbers.
 */
import fs from 'node:fs';
import { createRequire } from 'node:module';

import type { SkImage } from '@shopify/react-native-skia';
import { JsiSkApi } from '@shopify/react-native-skia/lib/module/skia/web/JsiSkia';
import initCanvas from 'canvaskit-wasm/bin/full/canvaskit';
import { beforeAll, expect, it } from 'vitest';

import { coverOf, easeInOutCubic, follow, MIST, NIGHT } from './paint-look';
import { PAINT_SKSL } from './paint-shader';
import { levelsOf } from './picture-levels';

type Kit = Parameters<typeof levelsOf>[0];
let kit: Kit;
beforeAll(async () => {
  const file = createRequire(import.meta.url).resolve('canvaskit-wasm/bin/full/canvaskit.wasm');
  const canvas = await initCanvas({ wasmBinary: fs.readFileSync(file) } as object);
  // Holds just the enum members that the level code reads.
  const modes = { TileMode: { Clamp: 0 }, FilterMode: { Linear: 1 }, MipmapMode: { None: 0 } };
  kit = { Skia: JsiSkApi(canvas), ...modes } as unknown as Kit;
});

function redPicture(width: number, height: number): SkImage {
  const surface = kit.Skia.Surface.Make(width, height)!;
  surface.getCanvas().clear(kit.Skia.Color('#ff0000'));
  return surface.makeImageSnapshot();
}

// For 400 × 300, half of 300 is below 256, so one step gives 341 × 256. That is halved to 171 ×
// 128 and 86 × 64, then to 43 × 32 and 22 × 16, and scaled by 12/16 to 17 × 12. The 100 × 100
// picture shows that a small one is enlarged for the first soft level.
it.each([
  [400, 300, [[400, 300], [341, 256], [86, 64], [17, 12]]],
  [100, 100, [[100, 100], [256, 256], [64, 64], [12, 12]]],
])('a picture of %d × %d gets softer by levels', (width, height, sizes) => {
  const levels = levelsOf(kit, redPicture(width, height))!;
  const { sharp, soft, softer, softest } = levels;
  expect([sharp, soft, softer, softest].map((level) => [level.width(), level.height()])).toEqual(sizes);
  expect([levels.width, levels.height]).toEqual([width, height]);
});

it('the field of colours ends in the picture', () => {
  const { Skia } = kit;
  const effect = Skia.RuntimeEffect.Make(PAINT_SKSL)!;
  // Shrinks the 4 pixel picture onto a 1 × 1 square, the same unit rectangle that the app's image
  // shaders use.
  const unit = Skia.Matrix().scale(1 / 4, 1 / 4);
  const picture = redPicture(4, 4).makeShaderOptions(0, 0, 1, 0, unit);
  const pixel = (progress: number) => {
    // The shader takes these numbers by position, so a change in the order of its uniforms must be
    // repeated here.
    const uniforms = [8, 8, 1, 12, easeInOutCubic(progress), 1, 3, 0, ...MIST.slice(0, 24), 1, 1, 1, 1];
    const paint = Skia.Paint();
    paint.setShader(effect.makeShaderWithChildren(uniforms, [picture, picture, picture, picture]));
    const surface = Skia.Surface.Make(8, 8)!;
    surface.getCanvas().drawPaint(paint);
    return [...surface.makeImageSnapshot().readPixels(0, 0)!.slice(0, 3)];
  };
  expect(pixel(1)).toEqual([255, 0, 0]);
  // The picture is pure red, so more blue than red proves that the start shows the colours and not
  // the picture.
  const [red = 0, , blue = 0] = pixel(0);
  expect(blue).toBeGreaterThan(red);
});

it('the colours follow the theme and come to rest', () => {
  let shown: typeof MIST | null = MIST;
  let steps = 0;
  // The loop ends when follow returns null, which means that nothing is left to move. The last
  // colours before that stay in shown.
  for (let next: typeof MIST | null = MIST; next; next = follow(next, NIGHT, 0.09)) {
    shown = next;
    steps += 1;
  }
  expect(shown.at(-1)).toBeCloseTo(1, 3);
  expect(steps).toBeLessThan(200);
  // The second size is twice as wide as the first, so x gets a half and y stays whole. Swapped,
  // the half goes to y.
  expect(coverOf({ width: 1, height: 1 }, { width: 2, height: 1 })).toEqual([0.5, 1]);
  expect(coverOf({ width: 2, height: 1 }, { width: 1, height: 1 })).toEqual([1, 0.5]);
});
