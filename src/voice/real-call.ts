import type { ConvexReactClient } from 'convex/react';
import { ConvexError } from 'convex/values';

import { releaseAudio } from '@/app-state/audio-modes';
import { beginVoiceCall, endVoiceCall, updateVoiceCall, voiceCall, type CallSessions, type OrbMood } from '@/app-state/voice-call';
import { clearCallPictures } from '@/app-state/voice-call-pictures';
import { stopWhatPlays } from '@/media/players/player-session';
import { sendChoice } from '@/models/model-choice';
import { appState } from '@/platform/app-state';
import { claimNow } from '@/platform/claims';
import { nativeWebRtc } from '@/platform/web-rtc';
import { foldersApi } from '@/thread-data/folders';
import { LockedThreadError, plainAction } from '@/thread-data/plain-calls';
import { withSendOptions } from '@/thread-data/send-options';

import { listenForActivityHangUp, prepareVoiceActivity, startVoiceActivity, type VoiceActivity } from './activity/voice-activity';
import { prepareSpeaker, speakerAfterTheFact } from './call-audio';
import { createCallSession, type CallSession } from './call-session';
import { callStatus } from './call-status';
import type { LiveEvent } from './live-event';
import { loudness, OrbStateMachine } from './orb-state';
import { notePlaceOfCall } from './show-thread-under-call';
import { captionClock, captions, micLevel, orbMood, resetCallSignals } from './signals';
import { openVoiceCall, type CallEnd } from './transport';
import { voiceApi } from './voice-api';
import { watchCallThread } from './watch-call-thread';

const SAMPLE_MS = 100;
const SAMPLE_BEHIND_MS = 500;

export const NO_CALLS_WHEN_LOCKED = "A locked thread can't take voice calls.";

const CALLS_ELSEWHERE = 'A call is running in another tab.';

export interface CallHandle {
  readonly over: boolean;
  hangUp(): void;
  setMuted(muted: boolean): void;
}

/** Holds a call with the assistant, from its beginning to its last word. */
export function startRealCall(client: ConvexReactClient, threadId: string | null, projectId?: string | null): CallHandle {
  stopWhatPlays();
  const call = beginOwnCall(threadId);
  const showThread = notePlaceOfCall();
  resetCallSignals();
  prepareVoiceActivity();

  const isSpeakerReady = prepareSpeaker();
  const orb = new OrbStateMachine();
  let over = false;
  let muted = false;
  let paused = false;
  let isSampling = false;
  let shown: OrbMood = 'asleep';
  let startedAt: number | null = null;
  let sessions: CallSessions | null = null;
  let session: CallSession | null = null;
  let activity: VoiceActivity | null = null;
  let stopHangUps: (() => void) | undefined;
  let stopWatching: (() => void) | undefined;
  /** Lets other tabs call. */
  let letGo: (() => void) | null = null;
  /** Why the app itself has hung up, for the person. */
  let reason: string | null = null;

  const liveStatus = (since: number) => ({
    ...callStatus('live', shown, muted),
    startedAt: since,
    ...(sessions && { sessions: sessions.activity }),
  });

  function updateActivity() {
    if (startedAt !== null) activity?.update(liveStatus(startedAt));
  }

  async function exchange(sdp: string) {
    letGo = await claimNow('voice call');
    if (!letGo) throw new ConvexError(CALLS_ELSEWHERE);
    if (over) {
      letGo();
      throw new Error('Hung up.');
    }
    const answer = await startSession(client, threadId, sdp);
    if (threadId === null && projectId) putInProject(client, answer.threadId, projectId);
    const started = createCallSession(client, answer.sessionId, {
      onSessions(next) {
        if (over) return;
        sessions = next;
        call.update({ sessions });
        updateActivity();
      },
      onEnded: (words) => (over ? call.end(words ?? call.notice()) : transport.hangUp()),
    });
    session = started;
    if (over) {
      started.tellEnd();
    } else {
      call.update({ threadId: answer.threadId, sessionId: answer.sessionId });
      showThread(answer.threadId);
      started.watch();
      watchThread(answer.threadId);
    }
    return answer;
  }

  function watchThread(id: string) {
    stopWatching?.();
    stopWatching = watchCallThread(client, id, (words) => {
      reason = words;
      transport.hangUp();
      // They would still be there to see beside the reason.
      clearCallPictures();
    });
    // It may have been shut already.
    if (over) stopWatching();
  }

  function onEvent({ type, delta, start_ms, end_ms }: LiveEvent, at: number) {
    if (type === 'session.paused') paused = true;
    else if (type === 'session.resumed') paused = false;
    else if (type === 'session.output_transcript.delta' && typeof delta === 'string')
      captions.push({ delta, start_ms: Number(start_ms), end_ms: Number(end_ms) }, at);
  }

  function goLive() {
    startedAt = Date.now();
    call.update({ phase: 'live', startedAt });
    if (!isSpeakerReady) speakerAfterTheFact();
    session?.tellConnected();
    stopHangUps = listenForActivityHangUp(transport.hangUp);
    void startVoiceActivity(liveStatus(startedAt)).then((started) => {
      if (over) return started?.end();
      activity = started;
      updateActivity();
    });
  }

  async function sample() {
    if (over || isSampling) return;
    isSampling = true;
    const { input, output } = await transport.levels();
    isSampling = false;
    if (over) return;
    const inLevel = muted ? 0 : loudness(input);
    micLevel.set(inLevel);
    const state = { connecting: startedAt === null, muted, paused, working: session?.isWorking() ?? false };
    show(orb.update({ ...state, inLevel, outLevel: loudness(output) }, captionClock()));
  }

  function show(mood: OrbMood) {
    if (mood === shown) return;
    shown = mood;
    orbMood.set(mood);
    call.update({ orb: mood });
    updateActivity();
  }

  function onEnd(end: CallEnd) {
    over = true;
    letGo?.();
    clearInterval(sampling);
    stopFollowingApp();
    stopHangUps?.();
    stopWatching?.();
    activity?.end();
    activity = null;
    session?.tellEnd();
    micLevel.set(0);
    orbMood.set('asleep');

    const words = session?.lastWords() ?? null;
    const notice = words ?? (end.kind === 'failed' ? end.message : reason);
    if (session && end.kind === 'closed' && words === null) {
      call.end(notice, { settled: false });
      session.stopSoon(() => call.end(call.notice()));
    } else {
      call.end(notice);
      session?.stop();
    }
    releaseAudio();
  }

  const startSampling = () => setInterval(() => void sample(), appState.get() === 'active' ? SAMPLE_MS : SAMPLE_BEHIND_MS);
  let sampling = startSampling();
  const stopFollowingApp = appState.subscribe(() => {
    clearInterval(sampling);
    sampling = startSampling();
  });
  const transport = openVoiceCall(nativeWebRtc, exchange, { onLive: goLive, onEvent, onEnd });
  if (threadId !== null) watchThread(threadId);

  return {
    get over() {
      return over;
    },
    hangUp: transport.hangUp,
    setMuted(next) {
      if (over || next === muted) return;
      muted = next;
      transport.setMuted(next);
      call.update({ muted });
      updateActivity();
      void sample();
    },
  };
}

/** A call may have words left to say when the next one has begun. Its record is the next one's by then. */
function beginOwnCall(threadId: string | null) {
  beginVoiceCall(threadId);
  const id = voiceCall()?.id;
  const isOwn = () => voiceCall()?.id === id;
  return {
    notice: () => (isOwn() ? (voiceCall()?.notice ?? null) : null),
    update(changes: Parameters<typeof updateVoiceCall>[0]) {
      if (isOwn()) updateVoiceCall(changes);
    },
    end(notice: string | null, { settled = true } = {}) {
      if (isOwn()) endVoiceCall(notice, settled);
    },
  };
}

/** The call itself goes on where that fails. */
const putInProject = (client: ConvexReactClient, threadId: string, folderId: string) =>
  client
    .mutation(foldersApi.setThreadFolder, { threadId, folderId })
    .catch((error: unknown) => console.warn("Couldn't put a call in its project.", error));

async function startSession(client: ConvexReactClient, threadId: string | null, sdp: string) {
  const about = threadId === null ? {} : { threadId };
  try {
    return await withSendOptions(sendChoice(), (options) => plainAction(client, threadId, voiceApi.start, { ...about, sdp, options }));
  } catch (error) {
    throw error instanceof LockedThreadError ? new ConvexError(NO_CALLS_WHEN_LOCKED) : error;
  }
}
