import type { ConvexReactClient } from 'convex/react';

import { beginVoiceCall, clearVoiceCall, endVoiceCall, voiceCall, voiceCallOn } from '@/app-state/voice-call';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { hasWebRtc } from '@/platform/capabilities';
import { hasLock, lockOf } from '@/thread-data/locks';

import { NO_CALLS_WHEN_LOCKED, startRealCall, type CallHandle } from './real-call';

const NEEDS_UPDATE = 'Voice mode needs the newest version of Korvu. Update the app and try again.';

let current: CallHandle | null = null;

/** Calls the assistant about a thread, or in a new one, which may belong to a project. There is one call at a time. */
export function startVoiceCall(client: ConvexReactClient, threadId: string | null, projectId?: string | null): void {
  if (voiceCallOn()) return;
  const refusal = hasWebRtc() ? (hasLock(lockOf(client, threadId)) ? NO_CALLS_WHEN_LOCKED : null) : NEEDS_UPDATE;
  if (refusal === null) {
    current = startRealCall(client, threadId, projectId);
  } else {
    current = null;
    beginVoiceCall(null);
    endVoiceCall(refusal, true);
  }
}

/** There are no demonstrations in this app. */
export const startDemoVoiceCall = (_hold: unknown, _options: unknown): void => {};

export const hangUpVoiceCall = () => current?.hangUp();

export const setVoiceMuted = (muted: boolean) => current?.setMuted(muted);

/** Clears away a call that has ended, and leaves one alone that is on. */
export function closeVoiceCall(): void {
  if (voiceCall()?.phase !== 'ended') return;
  current = null;
  clearVoiceCall();
}

/** Ends and clears whatever there is. */
export function dropVoiceCall(): void {
  current?.hangUp();
  current = null;
  clearVoiceCall();
}

forgetOnSignOut('running voice call', dropVoiceCall);
