import type { SkCanvas, SkImage } from '@shopify/react-native-skia';

import { inlineSvgStyles } from './inline-svg-styles';
import type { TilePicture } from './picture-source';

type Skia = typeof import('@shopify/react-native-skia');

const SIDE = 72;
const RADIUS = 0.28 * SIDE;
const EMOJI_SIZE = 0.64 * SIDE;
/** The part of the tile that a picture may fill. */
const INNER = 0.8 * SIDE;

/** A white tile with round corners and the picture on it, as a PNG file. Null when nothing could be seen on it. */
export function drawIconTile(kit: Skia, picture: TilePicture): Uint8Array | null {
  const { Skia, ClipOp, ImageFormat } = kit;
  const surface = Skia.Surface.Make(SIDE, SIDE);
  if (!surface) return null;
  const canvas = surface.getCanvas();
  canvas.clipRRect(Skia.RRectXY(Skia.XYWHRect(0, 0, SIDE, SIDE), RADIUS, RADIUS), ClipOp.Intersect, true);
  canvas.drawColor(Skia.Color('#ffffff'));
  if (!drawPicture(kit, canvas, picture)) return null;
  surface.flush();
  const tile = surface.makeImageSnapshot();
  return isBlank(tile) ? null : tile.encodeToBytes(ImageFormat.PNG);
}

function drawPicture(kit: Skia, canvas: SkCanvas, picture: TilePicture): boolean {
  if ('emoji' in picture) return drawEmoji(kit, canvas, picture.emoji);
  return 'svg' in picture ? drawSvg(kit, canvas, picture.svg) : drawFile(kit, canvas, picture.encoded);
}

function drawEmoji({ Skia, TextAlign, FontWeight }: Skia, canvas: SkCanvas, emoji: string): boolean {
  const line = Skia.ParagraphBuilder.Make({ textAlign: TextAlign.Center, maxLines: 1 })
    .pushStyle({ fontSize: EMOJI_SIZE, fontStyle: { weight: FontWeight.Normal } })
    .addText(emoji)
    .build();
  line.layout(SIDE);
  line.paint(canvas, 0, (SIDE - line.getHeight()) / 2);
  return true;
}

function drawSvg({ Skia }: Skia, canvas: SkCanvas, text: string): boolean {
  const svg = Skia.SVG.MakeFromString(inlineSvgStyles(text));
  if (!svg) return false;
  const { width, height, scale, x, y } = fitted(svg.width() || INNER, svg.height() || INNER);
  canvas.save();
  canvas.translate(x, y);
  canvas.scale(scale, scale);
  canvas.drawSvg(svg, width, height);
  canvas.restore();
  return true;
}

function drawFile({ Skia }: Skia, canvas: SkCanvas, encoded: string): boolean {
  const image = Skia.Image.MakeImageFromEncoded(Skia.Data.fromBase64(encoded));
  if (!image) return false;
  const { width, height, scale, x, y } = fitted(image.width(), image.height());
  const whole = Skia.XYWHRect(0, 0, width, height);
  canvas.drawImageRectCubic(image, whole, Skia.XYWHRect(x, y, scale * width, scale * height), 1 / 3, 1 / 3);
  return true;
}

/** As large as it can be in the middle of the tile. */
function fitted(width: number, height: number) {
  const scale = Math.min(INNER / width, INNER / height);
  return { width, height, scale, x: (SIDE - scale * width) / 2, y: (SIDE - scale * height) / 2 };
}

/** White pictures are made for dark grounds and can't be seen on the tile. */
function isBlank(tile: SkImage): boolean {
  const pixels = tile.readPixels();
  if (!pixels) return false;
  for (let at = 0; at < pixels.length; at += 4) {
    const [red, green, blue, alpha] = [pixels[at]!, pixels[at + 1]!, pixels[at + 2]!, pixels[at + 3]!];
    if (alpha >= 250 && (red < 240 || green < 240 || blue < 240)) return false;
  }
  return true;
}
