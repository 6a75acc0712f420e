import { AudioModule, getRecordingPermissionsAsync, requestRecordingPermissionsAsync } from 'expo-audio';

import { watchForSilence } from './silence-watch';

/** One channel of 16-bit samples. */
export type Samples = Int16Array<ArrayBuffer>;

interface Listening {
  /** In samples a second, as the phone would rather have it: `Listener` tells what it is. */
  rate: number;
  onSamples: (samples: Samples) => void;
  /** The system has ended it. */
  onEnd: () => void;
}

export interface Listener {
  /** Samples a second. */
  rate: number;
  /** Lets go of the microphone. */
  stop(): void;
}

export interface Microphone {
  /** Listening leaves the sound of a call alone. */
  worksInCalls: boolean;
  /** Asks the person when nobody has yet. */
  isAllowed(): Promise<boolean>;
  /** Gives what the microphone hears, as it comes. The phone's sound must be ready for it. */
  listen(options: Listening): Promise<Listener>;
}

const audio: typeof AudioModule = AudioModule;

export const microphone = {
  // An iPhone would silence the call at once, and end its sound with the recording.
  worksInCalls: false,

  async isAllowed() {
    const { granted, canAskAgain } = await getRecordingPermissionsAsync();
    return granted || (canAskAgain && (await requestRecordingPermissionsAsync()).granted);
  },

  async listen({ rate, onSamples, onEnd }) {
    const stream = new audio.AudioStream({ sampleRate: rate, channels: 1, encoding: 'int16' });
    const silence = watchForSilence(onEnd);
    const subscriptions = [
      stream.addListener('audioStreamBuffer', ({ data }) => {
        silence.heard();
        onSamples(new Int16Array(data, 0, data.byteLength >> 1));
      }),
      stream.addListener('audioStreamStatus', ({ isStreaming }) => {
        if (!isStreaming) onEnd();
      }),
    ];
    const stop = () => {
      silence.stop();
      for (const subscription of subscriptions) subscription.remove();
      try {
        stream.stop();
      } catch {
        // It has stopped by itself.
      }
      stream.release();
    };
    try {
      await stream.start();
    } catch (error) {
      stop();
      throw error;
    }
    return { rate: stream.sampleRate || rate, stop };
  },
} satisfies Microphone;
