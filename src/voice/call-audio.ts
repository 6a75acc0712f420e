import { callSpeaker } from '@/platform/web-rtc-speaker';

/** Sends the call's sound to the speaker. False in a build that can't do so before the call is live. */
export function prepareSpeaker(): boolean {
  try {
    return callSpeaker.prepare();
  } catch (error) {
    console.warn('Couldn’t set voice mode to the speaker.', error);
    return false;
  }
}

export const speakerAfterTheFact = () =>
  void callSpeaker.use().catch((error: unknown) => console.warn('Couldn’t move voice mode to the speaker.', error));
