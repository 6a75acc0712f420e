import { makeMutable } from 'react-native-reanimated';

import type { OrbMood } from '@/app-state/voice-call';
import { forgetOnSignOut } from '@/foundation/forget-user';

import { CaptionTrack } from './look/caption-track';

/** What the orb shows. It reads this and the level on each frame. */
export const orbMood = makeMutable<OrbMood>('asleep');

/** How loud the person speaks, from 0 to 1. */
export const micLevel = makeMutable(0);

/** What the assistant says, with its times. */
export const captions = new CaptionTrack();

/** In milliseconds, and never set back. */
export const captionClock = () => performance.now();

export function resetCallSignals(): void {
  orbMood.set('asleep');
  micLevel.set(0);
  captions.clear();
}

forgetOnSignOut('words of a voice call', resetCallSignals);
