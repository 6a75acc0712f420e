import { beforeEach, expect, it, vi } from 'vitest';

import { setAudioMode } from '@/platform/audio-mode';

import { enterPlaybackMode, enterRecordingMode, leaveRecordingMode, releaseAudio } from './audio-modes';
import { beginVoiceCall, endVoiceCall } from './voice-call';

vi.mock('@/platform/audio-mode', () => ({ setAudioMode: vi.fn(async () => {}) }));

beforeEach(() => vi.mocked(setAudioMode).mockClear());

it('leaves the sound of a call alone', async () => {
  const all = async () => {
    enterPlaybackMode();
    await enterRecordingMode();
    leaveRecordingMode();
  };
  beginVoiceCall(null);
  await all();
  expect(setAudioMode).not.toHaveBeenCalled();
  endVoiceCall(null, true);
  await all();
  expect(vi.mocked(setAudioMode).mock.calls).toEqual([['playback'], ['recording'], ['rest']]);
});

it('leaves the microphone to a dictation that outlasts a call, and turns to a song only after it', async () => {
  beginVoiceCall(null);
  await enterRecordingMode();
  endVoiceCall(null, true);
  releaseAudio();
  enterPlaybackMode();
  expect(setAudioMode).not.toHaveBeenCalled();
  leaveRecordingMode();
  releaseAudio();
  expect(vi.mocked(setAudioMode).mock.calls).toEqual([['playback'], ['rest']]);
});
