import type { Microphone, Samples } from './microphone';

/** Runs beside the page, where sound comes in small pieces: gathers them to some twenty a second. */
const GATHERER = `
  registerProcessor('gatherer', class extends AudioWorkletProcessor {
    gathered = new Int16Array(Math.round(sampleRate / 20));
    count = 0;
    process([[channel]]) {
      for (const value of channel ?? []) {
        this.gathered[this.count++] = Math.max(-1, Math.min(1, value)) * 32767;
        if (this.count < this.gathered.length) continue;
        this.port.postMessage(this.gathered);
        this.count = 0;
      }
      return true;
    }
  });`;

const wasRefused = (error: unknown) => error instanceof DOMException && error.name === 'NotAllowedError';

/** Asking a browser for the microphone is opening it. */
const openMicrophone = () => navigator.mediaDevices.getUserMedia({ audio: true });

const letGo = (sound: MediaStream) => {
  for (const track of sound.getTracks()) track.stop();
};

interface OpenSound {
  context: AudioContext;
  source: MediaStreamAudioSourceNode;
}

/** Brings the sound into a context of the wanted rate. Firefox has it only at the microphone's own. */
function openSound(sound: MediaStream, wanted?: { sampleRate: number }): OpenSound {
  const context = new AudioContext(wanted);
  try {
    return { context, source: context.createMediaStreamSource(sound) };
  } catch (error) {
    void context.close();
    if (wanted) return openSound(sound);
    letGo(sound);
    throw error;
  }
}

export const microphone = {
  worksInCalls: true,

  async isAllowed() {
    try {
      letGo(await openMicrophone());
      return true;
    } catch (error) {
      if (wasRefused(error)) return false;
      throw error;
    }
  },

  async listen({ rate, onSamples, onEnd }) {
    const sound = await openMicrophone();
    const { context, source } = openSound(sound, { sampleRate: rate });
    const stop = () => {
      letGo(sound);
      void context.close();
    };
    try {
      const script = URL.createObjectURL(new Blob([GATHERER], { type: 'text/javascript' }));
      await context.audioWorklet.addModule(script).finally(() => URL.revokeObjectURL(script));
      const gatherer = new AudioWorkletNode(context, 'gatherer', { numberOfOutputs: 0, channelCount: 1, channelCountMode: 'explicit' });
      gatherer.port.onmessage = ({ data }: MessageEvent<Samples>) => onSamples(data);
      source.connect(gatherer);
      sound.getAudioTracks()[0]?.addEventListener('ended', onEnd);
    } catch (error) {
      stop();
      throw error;
    }
    return { rate: context.sampleRate, stop };
  },
} satisfies Microphone;
