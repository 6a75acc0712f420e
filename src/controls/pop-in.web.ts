import { Keyframe, type EntryOrExitLayoutType } from 'react-native-reanimated';

import { duration, spring } from '@/foundation/motion';

const POP_FROM = 0.5;
const FADE_MS = duration.fast;
/** By then the spring rests. */
const POP_MS = 400;

/** How far the `pop` spring has come after some milliseconds; it runs a little past 1. */
function sprung(ms: number) {
  const { damping, stiffness, mass } = spring.pop;
  const decay = damping / (2 * mass);
  const swing = Math.sqrt(stiffness / mass - decay ** 2);
  const seconds = ms / 1000;
  return 1 - Math.exp(-decay * seconds) * (Math.cos(swing * seconds) + (decay / swing) * Math.sin(swing * seconds));
}

/** The look after a part of the motion, in percent. */
function frameAt(percent: number) {
  const ms = (POP_MS * percent) / 100;
  const scale = POP_FROM + (1 - POP_FROM) * sprung(ms);
  return { opacity: Math.min(1, ms / FADE_MS), transform: [{ scale }] };
}

const IN_BETWEEN = Array.from({ length: 19 }, (_, index) => 5 * (index + 1));

/** A browser's entering motions are keyframes, so the spring is written out. */
const FRAMES = {
  0: frameAt(0),
  ...Object.fromEntries(IN_BETWEEN.map((percent) => [percent, frameAt(percent)])),
  100: { opacity: 1, transform: [{ scale: 1 }] },
};

export const popIn = (delay = 0): EntryOrExitLayoutType => new Keyframe(FRAMES).duration(POP_MS).delay(delay);

export const POP_IN = popIn();
