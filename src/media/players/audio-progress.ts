import { useEffect, useMemo, useRef } from 'react';
import { cancelAnimation, Easing, ReduceMotion, useSharedValue, withTiming, type SharedValue } from 'react-native-reanimated';

import { clamp } from '@/foundation/clamp';

/** How a sound file stands. Times are in seconds. */
export interface AudioClock {
  currentTime: number;
  /** 0 until it is known. */
  duration: number;
  playing: boolean;
  rate: number;
}

export interface AudioProgress {
  /** The part that has been played, from 0 to 1. */
  progress: SharedValue<number>;
  /** A finger holds the bar, which then follows nothing else. */
  held: SharedValue<boolean>;
  /** The player has just been sent to this part of the file. */
  seekTo(fraction: number): void;
}

/** How long the bar waits for the player to get to where it was sent. */
const SEEK_WAIT_MS = 1500;
/** In seconds. */
const ARRIVED = 1;
const DRIFT = 0.3;

/**
 * The player tells its time only twice a second. In between the bar runs by itself, and is put right only when the two
 * drift apart.
 */
export function useAudioProgress({ currentTime, duration, playing, rate }: AudioClock): AudioProgress {
  const progress = useSharedValue(duration > 0 ? currentTime / duration : 0);
  const held = useSharedValue(false);
  const running = useRef<{ at: number; from: number; rate: number } | null>(null);
  const seeking = useRef<{ to: number; until: number } | null>(null);

  const run = (from: number) => {
    running.current = { at: performance.now(), from, rate };
    progress.set(clamp(from / duration));
    const left = Math.max(0, ((duration - from) / rate) * 1000);
    // With reduced motion the bar would stand at its end at once.
    progress.set(withTiming(1, { duration: left, easing: Easing.linear, reduceMotion: ReduceMotion.Never }));
  };
  const rest = (fraction: number) => {
    running.current = null;
    cancelAnimation(progress);
    progress.set(clamp(fraction));
  };

  const follow = () => {
    if (held.get()) return;
    const seek = seeking.current;
    if (seek && performance.now() < seek.until && Math.abs(currentTime - seek.to) > ARRIVED) return;
    seeking.current = null;
    if (duration <= 0) return rest(0);
    if (!playing) return rest(currentTime / duration);
    const now = running.current;
    if (now?.rate === rate) {
      const expected = now.from + ((performance.now() - now.at) / 1000) * rate;
      if (Math.abs(expected - currentTime) < DRIFT) return;
    }
    run(currentTime);
  };
  const latest = useRef({ follow, run, rest, duration, playing });
  useEffect(() => {
    latest.current = { follow, run, rest, duration, playing };
  });
  useEffect(() => latest.current.follow(), [currentTime, duration, playing, rate]);
  useEffect(() => () => cancelAnimation(progress), [progress]);

  return useMemo(
    () => ({
      progress,
      held,
      seekTo(fraction) {
        const { duration: whole, playing: isPlaying, run: runFrom, rest: restAt } = latest.current;
        if (whole <= 0) return;
        const to = fraction * whole;
        seeking.current = { to, until: performance.now() + SEEK_WAIT_MS };
        if (isPlaying) runFrom(to);
        else restAt(fraction);
      },
    }),
    [held, progress],
  );
}
