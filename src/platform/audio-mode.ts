import { setAudioModeAsync } from 'expo-audio';
import { Platform } from 'react-native';

/** How the phone treats the sound of the app. Other apps fall silent in each of them. */
const MODES = {
  /** Also heard while the ringer is off. */
  playback: { allowsRecording: false, playsInSilentMode: true },
  recording: { allowsRecording: true, playsInSilentMode: true },
  // Android would refuse, without a word, a file that is played before the next mode has come.
  rest: { allowsRecording: false, playsInSilentMode: Platform.OS === 'android' },
};

export type AudioMode = keyof typeof MODES;

export const setAudioMode = (mode: AudioMode): Promise<void> =>
  setAudioModeAsync({ ...MODES[mode], shouldPlayInBackground: false, interruptionMode: 'doNotMix' });
