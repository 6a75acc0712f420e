import { Easing } from 'react-native-reanimated';

/** In milliseconds. */
export const duration = { fast: 160, base: 280, slow: 460 } as const;

export const ease = Easing.bezier(0.22, 0.8, 0.24, 1);
/** Sets out fast and takes long to come to rest, for what changes its size or place. */
export const smoothOut = Easing.bezier(0.22, 1, 0.36, 1);
/** The gentler curve of plain fades and turns. */
export const easeOut = Easing.bezier(0, 0, 0.58, 1);

export const spring = {
  press: { damping: 22, stiffness: 420, mass: 0.5 },
  settle: { damping: 17, stiffness: 190, mass: 0.9 },
  morph: { damping: 20, stiffness: 150, mass: 1 },
  glide: { damping: 34, stiffness: 400, mass: 0.9 },
  pop: { damping: 22, stiffness: 300, mass: 0.8 },
  shut: { damping: 30, stiffness: 420, mass: 0.7 },
} as const;

/** Item n of a staggered entrance starts n times this many milliseconds after the first. */
export const STAGGER_STEP = 55;

/** How long what a reply gains takes to fade in, in milliseconds. */
export const ARRIVE_MS = 320;
