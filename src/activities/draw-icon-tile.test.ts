import { createRequire } from 'node:module';
import { ClipOp, ImageFormat } from '@shopify/react-native-skia/lib/module/skia/types';
import { JsiSkApi } from '@shopify/react-native-skia/lib/module/skia/web/JsiSkia';
import type { CanvasKit } from 'canvaskit-wasm';
import { beforeAll, expect, it } from 'vitest';

import { toBase64 } from '@/foundation/codecs';

import { drawIconTile } from './draw-icon-tile';
import { inlineSvgStyles } from './inline-svg-styles';

type Kit = Parameters<typeof drawIconTile>[0];

/** The browser's build of the phone's canvas, which draws the same. */
let kit: Kit;
beforeAll(async () => {
  const init = createRequire(import.meta.url)('canvaskit-wasm/bin/full/canvaskit') as () => Promise<CanvasKit>;
  kit = { Skia: JsiSkApi(await init()), ClipOp, ImageFormat } as unknown as Kit;
});

/** A picture file of one colour. */
function picture(color: string, width: number, height: number) {
  const surface = kit.Skia.Surface.Make(width, height)!;
  surface.getCanvas().drawColor(kit.Skia.Color(color));
  return { encoded: toBase64(surface.makeImageSnapshot().encodeToBytes(ImageFormat.PNG)) };
}

it('lays a picture into the middle of a white tile with round corners', () => {
  const tile = drawIconTile(kit, picture('#ff0000', 200, 100))!;
  const drawn = kit.Skia.Image.MakeImageFromEncoded(kit.Skia.Data.fromBytes(tile))!;
  const pixels = drawn.readPixels()!;
  const at = (x: number, y: number) => [...pixels.slice(4 * (72 * y + x), 4 * (72 * y + x) + 4)];
  const [clear, white, red] = [
    [0, 0, 0, 0],
    [255, 255, 255, 255],
    [255, 0, 0, 255],
  ];
  expect([drawn.width(), drawn.height()]).toEqual([72, 72]);
  expect([at(0, 0), at(36, 2), at(36, 20), at(36, 23), at(36, 48), at(36, 52), at(5, 36), at(9, 36)]).toEqual([
    clear,
    white,
    white,
    red,
    red,
    white,
    white,
    red,
  ]);
});

it.each([
  ['white', () => picture('#fafafa', 50, 50)],
  ['transparent', () => picture('#00000000', 50, 50)],
  ['damaged', () => ({ encoded: 'AAAA' })],
])('draws no tile of a %s picture', (_, source) => {
  expect(drawIconTile(kit, source())).toBeNull();
});

it('moves the rules of a style sheet into the elements, the strongest last', () => {
  const svg = `<svg><defs><style>/* x */ #one{fill:red} .a,.b{fill:blue;stroke:"x"} path{fill:green} g > .a{fill:no}</style></defs>
    <path id="one" class="b" d="M0 0"/><path style='fill:pink' d=""/><g/></svg>`;
  expect(inlineSvgStyles(svg).replace(/\n\s*/g, '')).toBe(
    `<svg><defs></defs><path id="one" class="b" d="M0 0" style="fill:green;fill:blue;stroke:'x';fill:red"/>` +
      `<path d="" style="fill:green;fill:pink"/><g/></svg>`,
  );
});
