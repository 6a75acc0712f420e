/*
 * Maps a call's phase, mood and mute switch to one word, one symbol and the orb's mood.
 */
import type { OrbMood, VoiceCall } from '@/app-state/voice-call';

export interface CallStatus {
  /** A word or two. */
  status: string;
  /** A system symbol. */
  glyph: string;
  orb: OrbMood;
}

const SAYS: Record<OrbMood, Omit<CallStatus, 'orb'>> = {
  speaking: { status: 'Speaking', glyph: 'waveform' },
  thinking: { status: 'Thinking', glyph: 'ellipsis' },
  asleep: { status: 'Paused', glyph: 'pause.fill' },
  idle: { status: 'Listening', glyph: 'mic.fill' },
  listening: { status: 'Listening', glyph: 'mic.fill' },
};

/** What every view of a call says about it. */
export function callStatus(phase: VoiceCall['phase'], orb: OrbMood, muted: boolean): CallStatus {
  // The phase comes before muting, so a muted call that is still connecting says 'Connecting'.
  if (phase === 'connecting') return { status: 'Connecting', glyph: 'ellipsis', orb: 'asleep' };
  if (phase === 'ended') return { status: 'Call ended', glyph: 'phone.down.fill', orb: 'asleep' };
  // Muting changes the words only: muted during 'speaking' gives 'Muted' with the orb still
  // speaking.
  return { ...(muted ? { status: 'Muted', glyph: 'mic.slash.fill' } : SAYS[orb]), orb };
}
