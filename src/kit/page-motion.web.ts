import { Keyframe, type EntryOrExitLayoutType } from 'react-native-reanimated';

const SHIFT = 56;
const IN_MS = 300;
const OUT_MS = 200;

/** The height of a timing curve from (0, 0) to (1, 1) at a part of its width. */
function curve([x1, y1, x2, y2]: readonly [number, number, number, number], x: number) {
  const at = (a: number, b: number, t: number) => 3 * (1 - t) ** 2 * t * a + 3 * (1 - t) * t ** 2 * b + t ** 3;
  let [low, high] = [0, 1];
  for (let step = 0; step < 20; step += 1) {
    const middle = (low + high) / 2;
    if (at(x1, x2, middle) < x) low = middle;
    else high = middle;
  }
  return at(y1, y2, low);
}

const FADE = [0.455, 0.03, 0.515, 0.955] as const;
const EASE_IN = [0.05, 0.7, 0.1, 1] as const;
const EASE_OUT = [0.3, 0, 0.8, 0.15] as const;

/** A keyframe has one curve for all that moves, so the look is written out every tenth of the way. */
function frames(look: (share: number) => { opacity: number; shift: number }): ConstructorParameters<typeof Keyframe>[0] {
  const entries = Array.from({ length: 11 }, (_, index) => {
    const { opacity, shift } = look(index / 10);
    return [10 * index, { opacity, transform: [{ translateX: shift }] }];
  });
  return Object.fromEntries(entries);
}

export const PAGE_IN: EntryOrExitLayoutType = new Keyframe(
  frames((share) => ({
    opacity: curve(FADE, Math.min(1, (share * IN_MS) / 200)),
    shift: SHIFT * (1 - curve(EASE_IN, share)),
  })),
).duration(IN_MS);

export const PAGE_OUT: EntryOrExitLayoutType = new Keyframe(
  frames((share) => ({
    opacity: 1 - curve(FADE, Math.min(1, (share * OUT_MS) / 160)),
    shift: SHIFT * curve(EASE_OUT, share),
  })),
).duration(OUT_MS);
