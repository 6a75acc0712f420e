import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore, useStorePart } from '@/foundation/store';

import { noteMove } from './place';
import { clearCallPictures } from './voice-call-pictures';

export type OrbMood = 'asleep' | 'idle' | 'listening' | 'thinking' | 'speaking';

/** The code sessions that the call has started, in short. */
export interface CallSessions {
  preview: { title: string; detail: string; state: string };
  /** For the lock screen: how many they are, a system symbol and one line. */
  activity: { count: number; glyph: string; text: string };
}

export interface VoiceCall {
  /** The calls of this run of the app count from 1. */
  id: number;
  /** The backend's own session, once it has started one. */
  sessionId: string | null;
  sessions: CallSessions | null;
  phase: 'connecting' | 'live' | 'ended';
  muted: boolean;
  orb: OrbMood;
  /** When the call went live. */
  startedAt: number | null;
  threadId: string | null;
  /** The sentence to show after the end. */
  notice: string | null;
  /** The end is final: the backend has no closing word left to say. */
  settled: boolean;
  /** Fills the screen, or is the small window in the corner. */
  expanded: boolean;
}

const call = createStore<VoiceCall | null>(null);
let calls = 0;

export const voiceCall = call.get;

export const useVoiceCallState = () => useStore(call);

/** Whether a call fills the screen. One that has ended stays there as long as it has something to say. */
export const useCallCovers = () =>
  useStorePart(call, (current) => current?.expanded === true && !(current.phase === 'ended' && current.settled && current.notice === null));

export function voiceCallOn(): boolean {
  const current = call.get();
  return current !== null && current.phase !== 'ended';
}

/** Takes the place of any earlier call. */
export function beginVoiceCall(threadId: string | null, { expanded = true }: { expanded?: boolean } = {}): void {
  noteMove();
  clearCallPictures();
  calls += 1;
  call.set({
    id: calls,
    sessionId: null,
    sessions: null,
    phase: 'connecting',
    muted: false,
    orb: 'asleep',
    startedAt: null,
    threadId,
    notice: null,
    settled: false,
    expanded,
  });
}

export function updateVoiceCall(changes: Partial<Omit<VoiceCall, 'id'>>): void {
  call.set((current) => {
    const names = Object.keys(changes) as (keyof typeof changes)[];
    const isNews = current && names.some((name) => !Object.is(changes[name], current[name]));
    return isNews ? { ...current, ...changes } : current;
  });
}

/** A call that ends with something to say shows it on the whole screen. */
export function endVoiceCall(notice: string | null, settled: boolean): void {
  updateVoiceCall({
    phase: 'ended',
    sessions: null,
    orb: 'asleep',
    notice,
    settled,
    ...(notice !== null && { expanded: true }),
  });
}

export function setVoiceExpanded(expanded: boolean): void {
  noteMove();
  updateVoiceCall({ expanded });
}

export function clearVoiceCall(): void {
  if (!call.get()) return;
  clearCallPictures();
  call.set(null);
}

forgetOnSignOut('voice call', clearVoiceCall);
