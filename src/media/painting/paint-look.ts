/** The colours of the painting field: the ground, seven blobs, and whether they are those of the night. */
type PaintPalette = readonly number[];

const PALETTE_SIZE = 25;

const palette = (ground: string, blobs: readonly string[], dark: 0 | 1): PaintPalette => [
  ...[ground, ...blobs, blobs[0]!].flatMap((colour) => [1, 3, 5].map((at) => parseInt(colour.slice(at, at + 2), 16) / 255)),
  dark,
];

export const MIST = palette('#eef3f9', ['#2a78d6', '#5b9cf0', '#1b4f9c', '#8cc0ff', '#2a78d6', '#c4dcfb'], 0);
export const NIGHT = palette('#05070c', ['#2a78d6', '#1d5cb4', '#4f9bff', '#0e3577', '#86bcff', '#2a78d6'], 1);

/** How long the blobs take to come up. */
export const INTRO_SECONDS = 1.1;
/** A stall never makes the field jump. */
export const MAX_STEP_SECONDS = 0.05;
/** How fast the colours follow a change of theme, per second. */
export const PALETTE_RATE = 6;

export const revealSeconds = (isReduced: boolean) => (isReduced ? 0.8 : 2.6);

/** The field swirls faster in the middle of the reveal. `eased` is how far that has come. */
export function swirlSpeed(isReduced: boolean, eased: number): number {
  'worklet';
  return (isReduced ? 0.15 : 0.95) * (1 + 1.1 * Math.sin(Math.PI * eased));
}

export function easeInOutCubic(x: number): number {
  'worklet';
  return x < 0.5 ? 4 * x ** 3 : 1 - (2 - 2 * x) ** 3 / 2;
}

/** A step of a palette towards another, or nothing once it is there. */
export function follow(shown: PaintPalette, goal: PaintPalette, fraction: number): PaintPalette | null {
  'worklet';
  let isThere = true;
  const next: number[] = [];
  for (let index = 0; index < PALETTE_SIZE; index += 1) {
    const from = shown[index] ?? 0;
    const way = (goal[index] ?? 0) - from;
    if (Math.abs(way) > 0.0001) isThere = false;
    next.push(from + way * fraction);
  }
  return isThere ? null : next;
}

/** How the shader must stretch its place in a frame so that a picture covers that. */
export function coverOf(frame: { width: number; height: number }, picture: { width: number; height: number }) {
  'worklet';
  const a = frame.width / frame.height;
  const b = picture.width / picture.height;
  return a > b ? [1, b / a] : [a / b, 1];
}
