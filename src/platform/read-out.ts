import { AccessibilityInfo } from 'react-native';

/** Calm words wait for a pause. Urgent ones are for what has failed, and for what waits for the person. */
export type Tone = 'calm' | 'urgent';

const PRIORITIES = { calm: 'low', urgent: 'high' } as const;

/** Has a screen reader say something, after whatever else it was given to say. Components do so by `useAnnounced`. */
export const sayAloud = (words: string, tone: Tone = 'calm'): void =>
  AccessibilityInfo.announceForAccessibilityWithOptions(words, { queue: true, priority: PRIORITIES[tone] });
