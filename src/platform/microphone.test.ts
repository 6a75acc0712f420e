import { afterEach, expect, it, vi } from 'vitest';

import { microphone } from './microphone.web';

afterEach(() => vi.unstubAllGlobals());

it('listens at the microphone’s own rate where a browser can’t change it', async () => {
  const OWN_RATE = 48_000;
  const stopTrack = vi.fn();
  const sound = { getTracks: () => [{ stop: stopTrack }], getAudioTracks: () => [] };
  const contexts: FakeContext[] = [];
  class FakeContext {
    sampleRate: number;
    close = vi.fn(async () => {});
    audioWorklet = { addModule: async () => {} };
    constructor({ sampleRate = OWN_RATE } = {}) {
      this.sampleRate = sampleRate;
      contexts.push(this);
    }
    createMediaStreamSource() {
      if (this.sampleRate !== OWN_RATE) throw new DOMException('Other sample rate', 'NotSupportedError');
      return { connect() {} };
    }
  }
  vi.stubGlobal('AudioContext', FakeContext);
  vi.stubGlobal('AudioWorkletNode', class { port = {}; });
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => sound } });

  const { rate, stop } = await microphone.listen({ rate: 16_000, onSamples: () => {}, onEnd: () => {} });
  expect(rate).toBe(OWN_RATE);
  stop();
  expect(stopTrack).toHaveBeenCalledOnce();
  expect(contexts.map(({ close }) => close.mock.calls.length)).toEqual([1, 1]);
});
