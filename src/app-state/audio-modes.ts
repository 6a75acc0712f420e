import { setAudioMode, type AudioMode } from '@/platform/audio-mode';

import { voiceCallOn } from './voice-call';

/** The sound of a call comes first: any of these modes would take its microphone or its voice away. */
const enter = async (mode: AudioMode) => {
  if (!voiceCallOn()) await setAudioMode(mode);
};

/** A phone that refuses plays the file as it likes. */
export const enterPlaybackMode = () => void enter('playback').catch(() => {});

export const enterRecordingMode = () => enter('recording');

export const leaveRecordingMode = () =>
  void enter('rest').catch((error: unknown) => console.warn('Couldn’t put the audio session back after recording.', error));
