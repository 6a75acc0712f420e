import { setAudioModeAsync } from 'expo-audio';

/** How the phone treats the sound of the app. Other apps fall silent in each of them. */
const MODES = {
  /** Also heard while the ringer is off. */
  playback: { allowsRecording: false, playsInSilentMode: true },
  recording: { allowsRecording: true, playsInSilentMode: true },
  rest: { allowsRecording: false, playsInSilentMode: false },
} as const;

export type AudioMode = keyof typeof MODES;

export const setAudioMode = (mode: AudioMode): Promise<void> =>
  setAudioModeAsync({ ...MODES[mode], shouldPlayInBackground: false, interruptionMode: 'doNotMix' });
