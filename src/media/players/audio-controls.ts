import { useSyncExternalStore, type ReactNode } from 'react';

import { enterPlaybackMode } from '@/app-state/audio-modes';
import { clamp } from '@/foundation/clamp';
import type { AudioFile, AudioStatus } from '@/platform/audio-file';

import { useAudioProgress, type AudioClock, type AudioProgress } from './audio-progress';

export interface AudioControls {
  clock: AudioClock;
  bar: AudioProgress;
  failed: boolean;
  loading: boolean;
  toggle(): void;
  /** To a part of the file, from 0 to 1. */
  seek(fraction: number): void;
  /** By so many seconds; back with a negative number. */
  skip(seconds: number): void;
}

/** So near to its end, in seconds, a file begins anew. */
const AT_END = 0.5;

interface LiveStatusProps {
  /** Nothing while the view doesn't play. */
  file: AudioFile | null;
  children: (status: AudioStatus | null) => ReactNode;
}

const neverTold = () => () => {};
const none = () => null;

/** Draws its content anew with each report of the player, and nothing else. */
export function LiveStatus({ file, children }: LiveStatusProps) {
  const read = file?.status ?? none;
  return children(useSyncExternalStore(file?.subscribe ?? neverTold, read, read));
}

export interface AudioView {
  file: AudioFile | null;
  status: AudioStatus | null;
  /** The phone has refused to play it. */
  refused: boolean;
  /** Loads the file anew and plays it. */
  start: () => void;
  /** Plays what is loaded. */
  resume: (file: AudioFile) => void;
}

export function useAudioFileControls({ file, status, refused, start, resume }: AudioView): AudioControls {
  const { currentTime = 0, duration = 0, playing = false, rate = 1 } = status ?? {};
  const bar = useAudioProgress({ currentTime, duration, playing, rate });
  const failed = refused || Boolean(status?.error);

  const seek = (fraction: number) => {
    if (!file || duration <= 0) return;
    const to = clamp(fraction);
    bar.seekTo(to);
    file.seekTo(to * duration);
  };

  return {
    clock: { currentTime, duration, playing, rate },
    bar,
    failed,
    loading: status !== null && !status.loaded && !failed,
    toggle() {
      if (!file || failed) return start();
      if (file.isPlaying()) return file.pause();
      enterPlaybackMode();
      if (duration > 0 && currentTime >= duration - AT_END) seek(0);
      resume(file);
    },
    seek,
    skip(seconds) {
      if (duration > 0) seek((currentTime + seconds) / duration);
    },
  };
}
