import { makeMutable } from 'react-native-reanimated';

import { enterRecordingMode, leaveRecordingMode } from '@/app-state/audio-modes';
import { voiceCallOn } from '@/app-state/voice-call';
import type { Notice } from '@/attachments/notice';
import { Aborted } from '@/foundation/calling-off';
import { createStore } from '@/foundation/store';
import { playerSession, stopWhatPlays } from '@/media/players/player-session';
import { microphone, type Listener, type Microphone } from '@/platform/microphone';

import { createClip, type Clip } from './clip';
import { pushLevel, type Levels } from './levels';
import { VoiceError } from './voice-error';

interface DictationState {
  status: 'idle' | 'opening' | 'recording' | 'transcribing';
  /** When the recording began, in milliseconds. */
  startedAt: number | null;
}

interface Options {
  /** Gives the words of a sound file. */
  transcribe: (file: Uint8Array<ArrayBuffer>, signal: AbortSignal) => Promise<string>;
  onTranscript: (text: string) => void;
  onProblem: (notice: Notice) => void;
}

/** Samples a second. */
const RATE = 16_000;
const MOST_MS = 5 * 60_000;
const MOST_BYTES = 15 * 1024 * 1024;

/** An iPhone lets go of all sound a moment after a file has stopped, and would take the microphone with it. */
const LET_GO_MS = 250;

const IN_CALL = { message: 'Your call has the microphone. End it to dictate.' };
const UNCLEAR = 'That recording didn’t come out right. Try again?';
const IDLE: DictationState = { status: 'idle', startedAt: null };

export type Dictation = ReturnType<typeof createDictation>;

/** Turns speech into words, one recording at a time. Each step gives up when its own try has been cancelled. */
export function createDictation({ transcribe, onTranscript, onProblem }: Options) {
  const state = createStore(IDLE);
  const levels = makeMutable<Levels>([]);
  let attempt = new AbortController();
  /** A start that was cancelled still holds the question about the microphone open. */
  let isStarting = false;
  let recording: { clip: Clip; listener: Listener; cap: ReturnType<typeof setTimeout> } | null = null;

  function rest() {
    levels.set([]);
    state.set(IDLE);
  }

  function fail(notice: Notice) {
    rest();
    onProblem(notice);
  }

  function release() {
    const released = recording;
    recording = null;
    clearTimeout(released?.cap);
    released?.listener.stop();
    return released;
  }

  async function listen(signal: AbortSignal) {
    if (playerSession.get()) {
      stopWhatPlays();
      await new Promise((resolve) => setTimeout(resolve, LET_GO_MS));
      if (signal.aborted) return;
    }
    const clip = createClip();
    let heard: Levels = [];
    const listener = await listenAlone({
      rate: RATE,
      onSamples(samples) {
        heard = pushLevel(heard, clip.add(samples));
        if (!signal.aborted) levels.set(heard);
      },
      onEnd: finish,
    });
    if (signal.aborted) return listener.stop();
    const most = Math.min(MOST_MS, (MOST_BYTES / (2 * listener.rate)) * 1000);
    recording = { clip, listener, cap: setTimeout(finish, most) };
    state.set({ status: 'recording', startedAt: Date.now() });
  }

  async function start() {
    if (state.get().status !== 'idle' || isStarting) return;
    if (voiceCallOn() && !microphone.worksInCalls) return onProblem(IN_CALL);
    isStarting = true;
    attempt = new AbortController();
    const { signal } = attempt;
    levels.set([]);
    state.set({ status: 'opening', startedAt: null });
    try {
      const isAllowed = await microphone.isAllowed();
      if (signal.aborted) return;
      if (isAllowed) await listen(signal);
      else fail({ message: 'Korvu can’t use the microphone. Allow it in Settings.', action: 'settings' });
    } catch (error) {
      console.warn('Couldn’t start a voice recording.', error);
      if (!signal.aborted) fail({ message: 'Couldn’t start the microphone. Try again?' });
    } finally {
      isStarting = false;
    }
  }

  function finish() {
    const ended = state.get().status === 'recording' ? release() : null;
    if (!ended) return;
    const { clip, listener } = ended;
    const problem = clip.problem(listener.rate);
    if (problem) return fail({ message: problem });
    state.set((current) => ({ ...current, status: 'transcribing' }));
    void findWords(clip, listener.rate, attempt.signal);
  }

  async function findWords(clip: Clip, rate: number, signal: AbortSignal) {
    try {
      const text = await transcribe(clip.file(rate), signal);
      if (signal.aborted) return;
      rest();
      onTranscript(text);
    } catch (error) {
      if (signal.aborted || error instanceof Aborted) return;
      if (!(error instanceof VoiceError)) console.warn('Couldn’t finish a voice recording.', error);
      fail({ message: error instanceof VoiceError ? error.message : UNCLEAR });
    }
  }

  return {
    state,
    levels,
    start,
    finish,
    /** Drops everything without a word. */
    cancel() {
      attempt.abort();
      release();
      if (state.get() !== IDLE) rest();
    },
  };
}

/** Other apps fall silent while this one listens. */
async function listenAlone(options: Parameters<Microphone['listen']>[0]): Promise<Listener> {
  try {
    await enterRecordingMode();
    const { rate, stop } = await microphone.listen(options);
    return {
      rate,
      stop() {
        stop();
        leaveRecordingMode();
      },
    };
  } catch (error) {
    leaveRecordingMode();
    throw error;
  }
}
