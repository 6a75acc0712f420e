import { androidEffect, androidLevel, impact, notification, selectionChange, type Feedback } from '@/platform/haptics';

/** The API levels at which Android gained its outcome effects and its finer ticks. */
const OUTCOMES = 30;
const TICKS = 34;

const since = (level: number, newer: Feedback, older: Feedback): Feedback =>
  (androidLevel ?? 0) >= level ? newer : older;

/** A cue starts its feedback and returns at once. A phone that can't play it stays still. */
function cue(ios: Feedback, android: Feedback) {
  const feedback = androidLevel === null ? ios : android;
  return () => void feedback().catch(() => {});
}

const fineTick = since(TICKS, androidEffect('Segment_Tick'), androidEffect('Clock_Tick'));
const finestTick = since(TICKS, androidEffect('Segment_Frequent_Tick'), androidEffect('Clock_Tick'));

export const tap = cue(impact('Light'), androidEffect('Virtual_Key'));

export const detent = cue(selectionChange, fineTick);

export const hold = cue(impact('Medium'), androidEffect('Long_Press'));

export const commit = cue(impact('Rigid'), androidEffect('Long_Press'));

export const soft = cue(impact('Soft'), finestTick);
const firm = cue(impact('Light'), fineTick);

/** One tooth of a dial or slider; a firm one marks a full step. */
export const ratchet = (isFirm = false) => (isFirm ? firm() : soft());

export const land = cue(impact('Soft'), since(OUTCOMES, androidEffect('Gesture_End'), androidEffect('Virtual_Key')));
export const finish = cue(impact('Light'), since(OUTCOMES, androidEffect('Confirm'), androidEffect('Virtual_Key')));

export const succeed = cue(notification('Success'), since(OUTCOMES, androidEffect('Confirm'), notification('Success')));

export const caution = cue(notification('Warning'), notification('Warning'));

export const fail = cue(notification('Error'), since(OUTCOMES, androidEffect('Reject'), notification('Error')));
