import { setAudioModeAsync } from 'expo-audio';

import { korvuVoice } from './korvu-voice';

/** Where the sound of a call comes out. */
export const callSpeaker = {
  /** Sends the sound to the speaker before the call begins. False in a build that can't. */
  prepare(): boolean {
    const voice = korvuVoice();
    if (!voice?.useSpeaker) return false;
    voice.useSpeaker();
    return true;
  },
  /** Does the same to a call that is on. */
  async use(): Promise<void> {
    await setAudioModeAsync({
      allowsRecording: true,
      playsInSilentMode: true,
      shouldPlayInBackground: true,
      shouldRouteThroughEarpiece: false,
      interruptionMode: 'doNotMix',
    });
  },
};
