import { createAudioPlayer, type AudioStatus as PhoneStatus } from 'expo-audio';

export interface AudioStatus {
  /** In seconds. */
  currentTime: number;
  /** In seconds; 0 until it is known. */
  duration: number;
  playing: boolean;
  rate: number;
  loaded: boolean;
  /** Why it can't be played. */
  error?: string;
}

/** A sound file that plays. */
export interface AudioFile {
  /** No other file of this run has it. */
  id: string;
  /** As last reported, some two times a second. */
  status(): AudioStatus;
  subscribe(listener: () => void): () => void;
  isPlaying(): boolean;
  /** Throws while the phone keeps sound to itself, as during a phone call. */
  play(): void;
  pause(): void;
  seekTo(seconds: number): void;
  /** Lets go of the file. Nothing else may be done with it after that. */
  remove(): void;
}

/** With `sharesSession` a file that is paused leaves the sound of a call alone. */
export type OpenAudioFile = (source: string, options: { sharesSession: boolean }) => AudioFile;

const REPORT_MS = 500;

const toStatus = ({ currentTime, duration, playing, playbackRate, isLoaded, error }: PhoneStatus): AudioStatus => ({
  currentTime,
  duration: Number.isFinite(duration) ? duration : 0,
  playing,
  rate: playbackRate || 1,
  loaded: isLoaded,
  error: error || undefined,
});

export const openAudioFile = ((source, { sharesSession }) => {
  const player = createAudioPlayer(source, { updateInterval: REPORT_MS, keepAudioSessionActive: sharesSession });
  let status = toStatus(player.currentStatus);
  const listeners = new Set<() => void>();
  player.addListener('playbackStatusUpdate', (next) => {
    status = toStatus(next);
    for (const listener of listeners) listener();
  });
  return {
    id: String(player.id),
    status: () => status,
    subscribe(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    isPlaying: () => player.playing,
    play: () => player.play(),
    pause: () => player.pause(),
    seekTo: (seconds) => void player.seekTo(seconds).catch(() => {}),
    remove() {
      player.remove();
      // Android would keep the player, and what decodes its sound, until some day.
      player.release();
    },
  };
}) satisfies OpenAudioFile;
