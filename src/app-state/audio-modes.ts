import { setAudioMode, type AudioMode } from '@/platform/audio-mode';

import { voiceCallOn } from './voice-call';

/** The recordings under way. Every mode but theirs would take the microphone away from them. */
let recordings = 0;
/** What the sound turns to once they have ended. */
let afterwards: AudioMode = 'rest';

export const isRecording = () => recordings > 0;

/** The sound of a call comes first: any of these modes would take its microphone or its voice away. */
const enter = async (mode: AudioMode) => {
  if (!voiceCallOn()) await setAudioMode(mode);
};

/** A phone that refuses plays the file as it likes. */
export function enterPlaybackMode(): void {
  if (recordings > 0) afterwards = 'playback';
  else void enter('playback').catch(() => {});
}

/** `leaveRecordingMode` has to follow, whatever comes of it. */
export function enterRecordingMode(): Promise<void> {
  recordings += 1;
  return enter('recording');
}

export function leaveRecordingMode(): void {
  recordings -= 1;
  releaseAudio();
}

/** To be called once no call is on, too: until then the sound is the call's. A dictation that goes on keeps it. */
export function releaseAudio(): void {
  if (recordings > 0) return;
  const mode = afterwards;
  afterwards = 'rest';
  void enter(mode).catch((error: unknown) => console.warn('Couldn’t put the audio session back after recording.', error));
}
