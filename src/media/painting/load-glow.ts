import { hasSkia } from '@/platform/capabilities';

type Glow = (typeof import('./skia-glow'))['SkiaGlow'];

let glow: Glow | null | undefined;

/** The field of colours, or nothing where the phone can't draw it. It is looked for once. */
export function loadSkiaGlow(): Glow | null {
  if (glow !== undefined) return glow;
  glow = null;
  if (!hasSkia()) return glow;
  try {
    // eslint-disable-next-line @typescript-eslint/no-require-imports -- it compiles a shader, so not before somebody paints
    const { SKIA_GLOW_READY, SkiaGlow } = require('./skia-glow') as typeof import('./skia-glow');
    if (SKIA_GLOW_READY) glow = SkiaGlow;
  } catch (error) {
    console.warn('The painting glow couldn’t load, so the frame keeps its rim.', error);
  }
  return glow;
}

export const paintGlowAvailable = () => loadSkiaGlow() !== null;
