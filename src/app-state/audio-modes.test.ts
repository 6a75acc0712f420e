import { expect, it, vi } from 'vitest';

import { setAudioMode } from '@/platform/audio-mode';

import { enterPlaybackMode, enterRecordingMode, leaveRecordingMode } from './audio-modes';
import { beginVoiceCall, endVoiceCall } from './voice-call';

vi.mock('@/platform/audio-mode', () => ({ setAudioMode: vi.fn(async () => {}) }));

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
