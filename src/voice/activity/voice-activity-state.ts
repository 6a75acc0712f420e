import type { CallSessions } from '@/app-state/voice-call';

import type { CallStatus } from '../call-status';

/** What the lock screen says about a call. */
export interface VoiceActivityState extends CallStatus {
  /** In milliseconds since the epoch. */
  startedAt: number;
  sessions?: CallSessions['activity'];
}

/** The same as the layout gets it, which runs in another process. */
export interface VoiceActivityProps {
  title: string;
  status: string;
  glyph: string;
  startedAt: number;
  /** Names a picture of the orb; empty in a build without these pictures. */
  orb: string;
  /** The address of the mark that stands in for the orb; empty when there is none. */
  markWhite: string;
  sessionCount: number;
  sessionGlyph: string;
  sessionText: string;
}

/** The button of the activity that ends the call. */
export const HANG_UP_TARGET = 'voice-hang-up';

/** With the address of the mark, or null in a build that has pictures of the orb. */
export const activityProps = (
  { status, glyph, orb, startedAt, sessions }: VoiceActivityState,
  mark: string | null,
): VoiceActivityProps => ({
  title: 'Voice call',
  status,
  glyph,
  startedAt,
  orb: mark === null ? orb : '',
  markWhite: mark ?? '',
  sessionCount: sessions?.count ?? 0,
  sessionGlyph: sessions?.glyph ?? '',
  sessionText: sessions?.text ?? '',
});

/** Whether the person would see a difference. */
export const looksSame = (one: VoiceActivityState, other: VoiceActivityState): boolean =>
  one.status === other.status &&
  one.glyph === other.glyph &&
  one.orb === other.orb &&
  one.sessions?.text === other.sessions?.text &&
  one.sessions?.glyph === other.sessions?.glyph;
