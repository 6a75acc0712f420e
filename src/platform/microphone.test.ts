import { afterEach, expect, it, vi } from 'vitest';

import { microphone } from './microphone.web';

afterEach(() => vi.unstubAllGlobals());

const OWN_RATE = 48_000;

/** A browser that brings sound only into contexts of one rate. */
function stubBrowser(takenRate: number) {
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
      if (this.sampleRate !== takenRate) throw new DOMException('Other sample rate', 'NotSupportedError');
      return { connect() {} };
    }
  }
  vi.stubGlobal('AudioContext', FakeContext);
  vi.stubGlobal('AudioWorkletNode', class { port = {}; });
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => sound } });
  return { stopTrack, closings: () => contexts.map(({ close }) => close.mock.calls.length) };
}

const listen = () => microphone.listen({ rate: 16_000, onSamples: () => {}, onEnd: () => {} });

it('listens at the microphone’s own rate where a browser can’t change it', async () => {
  const { stopTrack, closings } = stubBrowser(OWN_RATE);
  const { rate, stop } = await listen();
  expect(rate).toBe(OWN_RATE);
  stop();
  expect(stopTrack).toHaveBeenCalledOnce();
  expect(closings()).toEqual([1, 1]);
});

it('lets the microphone go when its sound can’t be had at all', async () => {
  const { stopTrack, closings } = stubBrowser(0);
  await expect(listen()).rejects.toThrow('Other sample rate');
  expect(stopTrack).toHaveBeenCalledOnce();
  expect(closings()).toEqual([1, 1]);
});
