import { beforeEach, expect, it, vi } from 'vitest';

import { beginVoiceCall, clearVoiceCall } from '@/app-state/voice-call';
import { playerSession, startPlaying } from '@/media/players/player-session';
import { microphone } from '@/platform/microphone';

import { createDictation, type Dictation } from './dictation';
import { VoiceError } from './voice-error';

vi.mock('@/platform/audio-mode', () => ({ setAudioMode: async () => {} }));
vi.mock('@/platform/microphone', () => ({ microphone: { worksInCalls: false, isAllowed: vi.fn(), listen: vi.fn() } }));

const LOUD = Int16Array.from({ length: 16_000 }, (_, at) => (at % 2 ? 9000 : -9000));

const said: unknown[] = [];
const stop = vi.fn();
let hear: (samples: typeof LOUD) => void;
let answer: { resolve: (text: string) => void; reject: (error: Error) => void };
let dictation: Dictation;

beforeEach(() => {
  vi.clearAllMocks();
  said.length = 0;
  stop.mockReset();
  vi.spyOn(console, 'warn').mockReturnValue();
  vi.mocked(microphone.isAllowed).mockResolvedValue(true);
  vi.mocked(microphone.listen).mockImplementation(async ({ rate, onSamples }) => {
    hear = onSamples;
    return { rate, stop };
  });
  dictation = createDictation({
    transcribe: () => new Promise((resolve, reject) => (answer = { resolve, reject })),
    onTranscript: (text) => said.push(text),
    onProblem: (notice) => said.push(notice),
  });
});

const status = () => dictation.state.get().status;
const settle = () => new Promise((resolve) => setTimeout(resolve, 0));

it('turns what it heard into words, and lets go of the microphone first', async () => {
  await dictation.start();
  expect(status()).toBe('recording');
  hear(LOUD);
  expect(dictation.levels.get()).toHaveLength(1);
  dictation.finish();
  dictation.finish();
  expect(stop).toHaveBeenCalledOnce();
  expect(status()).toBe('transcribing');
  answer.resolve('hello');
  await settle();
  expect([status(), said, dictation.levels.get()]).toEqual(['idle', ['hello'], []]);
});

it('leaves a call its microphone where a phone would take it away', async () => {
  beginVoiceCall(null);
  await dictation.start();
  clearVoiceCall();
  expect([status(), said]).toEqual(['idle', [{ message: 'Your call has the microphone. End it to dictate.' }]]);
  expect(microphone.listen).not.toHaveBeenCalled();
});

it('silences what plays before it listens, as the end of a file would end the recording', async () => {
  startPlaying('song');
  const starting = dictation.start();
  await settle();
  expect([playerSession.get(), vi.mocked(microphone.listen).mock.calls.length]).toEqual([null, 0]);
  await starting;
  expect(status()).toBe('recording');
});

it.each([
  [new VoiceError('Didn’t catch that. Try again?'), 'Didn’t catch that. Try again?'],
  [new Error('disk'), 'That recording didn’t come out right. Try again?'],
])('says why there are no words: %s', async (error, message) => {
  await dictation.start();
  hear(LOUD);
  dictation.finish();
  answer.reject(error);
  await settle();
  expect([status(), said]).toEqual(['idle', [{ message }]]);
});

it('cancelled while it asks for the microphone, it records nothing, and starts no second time before the answer', async () => {
  let allow = (_: boolean) => {};
  vi.mocked(microphone.isAllowed).mockReturnValue(new Promise((resolve) => (allow = resolve)));
  const starting = dictation.start();
  dictation.cancel();
  expect(status()).toBe('idle');
  await dictation.start();
  expect(microphone.isAllowed).toHaveBeenCalledOnce();
  allow(true);
  await starting;
  expect([vi.mocked(microphone.listen).mock.calls.length, status(), said]).toEqual([0, 'idle', []]);
});

it('cancelled at any later time, it drops what it has and says nothing', async () => {
  const starting = dictation.start();
  await Promise.resolve();
  dictation.cancel();
  await starting;
  expect([stop.mock.calls.length <= 1, status()]).toEqual([true, 'idle']);

  stop.mockReset();
  await dictation.start();
  dictation.cancel();
  expect(stop).toHaveBeenCalledOnce();

  await dictation.start();
  hear(LOUD);
  dictation.finish();
  dictation.cancel();
  await dictation.start();
  answer.resolve('too late');
  await settle();
  expect([status(), said]).toEqual(['recording', []]);
});

it('asks for the settings when the microphone is denied', async () => {
  vi.mocked(microphone.isAllowed).mockResolvedValue(false);
  await dictation.start();
  expect(said).toEqual([{ message: 'Korvu can’t use the microphone. Allow it in Settings.', action: 'settings' }]);
  expect(status()).toBe('idle');
});
