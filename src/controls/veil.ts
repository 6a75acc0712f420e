import { clamp } from '@/foundation/clamp';
import type { PicturePalette } from '@/foundation/look/accent';
import { encode } from '@/foundation/look/linear-color';
import type { PictureLight } from '@/foundation/look/picture-light';
import { clampFrost } from '@/foundation/look/wallpaper';
import type { Scheme } from '@/foundation/theme/palettes';

/** A wallpaper shows behind text blurred, under a veil that is just strong enough for the text to be read. */
const VEIL = {
  light: {
    lightness: 0.965,
    mostChroma: 0.035,
    /** Without knowledge of the picture. */
    plainAlpha: 0.35,
    mostAlpha: 0.72,
    /** The brightness to which the picture's darkest part is brought, and the veil's own. */
    target: 0.25,
    brightness: 0.9,
  },
  dark: { lightness: 0.2, mostChroma: 0.03, plainAlpha: 0.4, mostAlpha: 0.8, target: 0.1, brightness: 0.025 },
} as const;

const BLUR = { base: 4, range: 28, step: 4 } as const;

interface Size {
  width: number;
  height: number;
}

/** How strongly a frost blurs, in points. */
export const frostBlurOf = (frost: number) =>
  Math.round((BLUR.base + BLUR.range * clampFrost(frost)) / BLUR.step) * BLUR.step;

/** The same in pixels of the picture, which covers the window. */
export function blurRadiusFor(picture: Size, window: Size, blur: number): number {
  const scale = Math.max(window.width / picture.width, window.height / picture.height);
  return Math.round((blur / scale) * 2);
}

const gamma = (brightness: number) => Math.max(0, brightness) ** (1 / 2.2);

type Light = Pick<PictureLight, 'dark' | 'bright'>;

/** How much of the picture a veil has to hide. */
export function veilAlphaFor(scheme: Scheme, frost: number, light: Light | null): number {
  const { plainAlpha, mostAlpha, target, brightness } = VEIL[scheme];
  const least = 0.03 + 0.12 * clampFrost(frost);
  if (!light) return Math.max(least, plainAlpha);
  // The part of the picture that is hardest to read on.
  const hardest = gamma(scheme === 'dark' ? light.bright : light.dark);
  const wanted = gamma(target);
  const isFine = scheme === 'dark' ? hardest <= wanted : hardest >= wanted;
  const needed = isFine ? 0 : (hardest - wanted) / (hardest - gamma(brightness));
  return clamp(needed, least, mostAlpha);
}

export function veilOf(scheme: Scheme, palette: PicturePalette | null, frost: number, light: Light | null): string {
  const { lightness, mostChroma } = VEIL[scheme];
  const { h, c } = palette?.ground ?? { h: 0, c: 0 };
  const channels = oklchToRgb(lightness, Math.min(c, mostChroma), h);
  return `rgba(${[...channels, veilAlphaFor(scheme, frost, light)].join(', ')})`;
}

/** An OKLCH colour in whole sRGB channels from 0 to 255. What the screen can't show is cut channel by channel. */
export function oklchToRgb(lightness: number, chroma: number, hue: number): [number, number, number] {
  const angle = (hue * Math.PI) / 180;
  const a = chroma * Math.cos(angle);
  const b = chroma * Math.sin(angle);
  const long = (lightness + 0.3963377774 * a + 0.2158037573 * b) ** 3;
  const medium = (lightness - 0.1055613458 * a - 0.0638541728 * b) ** 3;
  const short = (lightness - 0.0894841775 * a - 1.291485548 * b) ** 3;
  const channel = (linear: number) => Math.round(255 * clamp(encode(linear)));
  return [
    channel(4.0767416621 * long - 3.3077115913 * medium + 0.2309699292 * short),
    channel(-1.2684380046 * long + 2.6097574011 * medium - 0.3413193965 * short),
    channel(-0.0041960863 * long - 0.7034186147 * medium + 1.707614701 * short),
  ];
}
