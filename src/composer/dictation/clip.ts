import { clamp } from '@/foundation/clamp';
import type { Samples } from '@/platform/microphone';

import { heardSpeech, levelOf } from './levels';

/** In seconds. */
const SHORTEST = 0.5;
/** The first buffers come before the microphone has found its level. */
const UNSETTLED = 2;

const LOUD = 0.7 * 32767;
const MOST_GAIN = 16;
/** Less would not be heard. */
const LEAST_GAIN = 1.5;

/** What has been recorded, as it grows. */
export interface Clip {
  /** Gives the level of what it adds. */
  add(samples: Samples): number;
  /** Why it is not worth sending, in words. */
  problem(rate: number): string | null;
  /** A sound file of all of it, louder where it was quiet. */
  file(rate: number): Uint8Array<ArrayBuffer>;
}

export function createClip(): Clip {
  const buffers: Samples[] = [];
  let length = 0;
  let peak = 0;
  let quietest: number | null = null;

  return {
    add(samples) {
      buffers.push(samples);
      length += samples.length;
      const level = levelOf(samples);
      peak = Math.max(peak, level);
      if (buffers.length > UNSETTLED && level > 0) quietest = Math.min(quietest ?? level, level);
      return level;
    },
    problem(rate) {
      if (length / rate < SHORTEST) return 'That was too short to hear. Hold on a little longer?';
      return heardSpeech(peak, quietest) ? null : 'Didn’t hear anything. Check the microphone isn’t muted.';
    },
    file(rate) {
      const { bytes, samples } = emptyFile(rate, length);
      let at = 0;
      for (const buffer of buffers) {
        samples.set(buffer, at);
        at += buffer.length;
      }
      boostQuietClip(samples);
      return bytes;
    },
  };
}

/** Makes quiet sound louder in place. */
export function boostQuietClip(samples: Samples): void {
  let loudest = 0;
  for (const sample of samples) loudest = Math.max(loudest, Math.abs(sample));
  const gain = Math.min(MOST_GAIN, LOUD / loudest);
  if (loudest === 0 || gain < LEAST_GAIN) return;
  for (let at = 0; at < samples.length; at += 1) {
    samples[at] = clamp(Math.round((samples[at] ?? 0) * gain), -32768, 32767);
  }
}

const HEADER = 44;
const SAMPLE = 2;

/** A WAV file of one channel whose samples have yet to be filled in. Phones and browsers keep numbers low byte first, as it does. */
function emptyFile(rate: number, length: number) {
  const bytes = new Uint8Array(HEADER + SAMPLE * length);
  const header = new DataView(bytes.buffer);
  const write = (at: number, text: string) => bytes.set([...text].map((letter) => letter.charCodeAt(0)), at);
  write(0, 'RIFF');
  header.setUint32(4, bytes.length - 8, true);
  write(8, 'WAVEfmt ');
  header.setUint32(16, 16, true);
  header.setUint16(20, 1, true); // whole numbers, not packed
  header.setUint16(22, 1, true); // channels
  header.setUint32(24, rate, true);
  header.setUint32(28, rate * SAMPLE, true);
  header.setUint16(32, SAMPLE, true);
  header.setUint16(34, 8 * SAMPLE, true);
  write(36, 'data');
  header.setUint32(40, SAMPLE * length, true);
  return { bytes, samples: new Int16Array(bytes.buffer, HEADER) };
}
