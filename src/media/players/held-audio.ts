import { voiceCallOn } from '@/app-state/voice-call';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStorePart } from '@/foundation/store';
import { openAudioFile, type AudioFile } from '@/platform/audio-file';

interface HeldAudio {
  owner: string;
  source: string;
  file: AudioFile;
}

/** The one sound file that the app has open. */
const held = createStore<HeldAudio | null>(null);

export const useHeldAudioFile = (owner: string): AudioFile | null =>
  useStorePart(held, (now) => (now?.owner === owner ? now.file : null));

/** The owner's file, silent at first. It takes the place of any other. */
export function audioFileFor(owner: string, source: string): AudioFile {
  const now = held.get();
  if (now?.owner === owner && now.source === source) return now.file;
  releaseAudioFile();
  const file = openAudioFile(source, { sharesSession: voiceCallOn() });
  held.set({ owner, source, file });
  return file;
}

/** Lets go of the file, if it is this owner's or no owner is named. */
export function releaseAudioFile(owner?: string): void {
  const now = held.get();
  if (!now || (owner !== undefined && now.owner !== owner)) return;
  held.set(null);
  for (const step of [now.file.pause, now.file.remove]) {
    try {
      step();
    } catch {
      // It has gone by itself.
    }
  }
}

forgetOnSignOut('open sound file', () => releaseAudioFile());
