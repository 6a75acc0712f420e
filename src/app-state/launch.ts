import { makeMutable } from 'react-native-reanimated';

import { createStore, useStore } from '@/foundation/store';

// What the launch curtain and the home page share while the app starts.

/** Moves forward only, and reaches "done" once in a run of the app. */
export const launchPhase = createStore<'splash' | 'arriving' | 'done'>('splash');

/** Whether a home page stands for the splash's mark to fly to. */
export const homeStanding = createStore<'unknown' | 'standing' | 'gone'>('unknown');

export interface HomeMark {
  /** The mark's centre in the window. */
  x: number;
  y: number;
  /** Its width. */
  size: number;
}

/** Where the home page's own mark is, as long as the page tells. */
export const homeMark = makeMutable<HomeMark | null>(null);

/** The opacity of the home page's own mark during the launch: 1 once the flying mark has landed. */
export const markLanded = makeMutable(0);

export const isLaunching = () => launchPhase.get() !== 'done';

export const useLaunching = () => useStore(launchPhase) !== 'done';

export const finishLaunch = () => launchPhase.set('done');

/** A moment of stillness, so that the first motion does not fall into the frame that hides the phone's splash. */
export const LAUNCH_BEAT_MS = 50;

const LAUNCH_FLIGHT_MS = 640;

/** The launch is over this long after the curtain has begun to open, even if the end of a motion is never told. */
export const LAUNCH_OVER_MS = LAUNCH_BEAT_MS + LAUNCH_FLIGHT_MS + 400;

/** How long the greeting's words and the first suggestions wait, so that they follow the flying mark. */
export const LAUNCH_WORDS_MS = 260;

/** The longest wait for a home page before the curtain opens without a flight. */
export const HOME_WAIT_MS = 1500;

const SPAN = 7.04;
const COVERED = 1 - (1 + SPAN) * Math.exp(-SPAN);

/** A critically damped spring's way to its rest, fitted to run from exactly 0 to exactly 1. */
export function launchEase(t: number) {
  'worklet';
  const x = SPAN * t;
  return (1 - (1 + x) * Math.exp(-x)) / COVERED;
}

export const LAUNCH_FLIGHT = { duration: LAUNCH_FLIGHT_MS, easing: launchEase };
