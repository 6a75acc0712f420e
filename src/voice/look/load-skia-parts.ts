import { hasSkia } from '@/platform/capabilities';

interface SkiaParts {
  Orb: (typeof import('./skia-orb'))['SkiaOrb'];
  CaptionLine: (typeof import('./skia-caption'))['SkiaCaption'];
}

let parts: SkiaParts | null | undefined;

/** What a call draws on the GPU canvas, or nothing where the phone can't. It is looked for once. */
export function loadSkiaParts(): SkiaParts | null {
  if (parts !== undefined) return parts;
  parts = null;
  if (!hasSkia()) return parts;
  try {
    /* eslint-disable @typescript-eslint/no-require-imports -- it compiles a shader, so not before there is a call */
    const { SKIA_ORB_READY, SkiaOrb } = require('./skia-orb') as typeof import('./skia-orb');
    const { SkiaCaption } = require('./skia-caption') as typeof import('./skia-caption');
    /* eslint-enable @typescript-eslint/no-require-imports */
    if (SKIA_ORB_READY) parts = { Orb: SkiaOrb, CaptionLine: SkiaCaption };
  } catch (error) {
    console.warn('The voice orb couldn’t load, so it’s drawn plainly.', error);
  }
  return parts;
}
