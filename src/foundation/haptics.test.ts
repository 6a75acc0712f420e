/*
 * Loads the haptic cues afresh for each kind of phone and checks which feedback each one plays.
 * The platform module is replaced by fakes that report a line of text to `played`, so a phone's
 * whole set of cues can be compared as one string. Another test makes that feedback fail and
 * expects silence.
 */
import { beforeEach, expect, it, vi } from 'vitest';

const played = vi.fn<(feedback: string) => Promise<void>>();

// The cues call `catch` on what the feedback returns, so `played` must give a promise again after
// each reset.
beforeEach(() => {
  played.mockReset().mockResolvedValue();
});

/** The cues as they are on a phone of this kind; `level` is Android's, null an iPhone. */
async function cuesOn(level: number | null) {
  // `haptics.ts` picks its feedback while it loads, so a module left from the previous case would
  // keep the former phone's level.
  vi.resetModules();
  const feedback = (kind: string) => (detail: string) => () => played(`${kind} ${detail}`);
  vi.doMock('@/platform/haptics', () => ({
    androidLevel: level,
    impact: feedback('impact'),
    notification: feedback('notification'),
    androidEffect: feedback('effect'),
    selectionChange: () => played('selection'),
  }));
  // Imported only now, since `doMock` affects just the imports that come after it.
  return import('./haptics');
}

const CUES = ['tap', 'detent', 'hold', 'commit', 'ratchet', 'land', 'finish', 'succeed', 'caution', 'fail'] as const;

it.each([
  [
    'an iPhone',
    null,
    'impact Light, selection, impact Medium, impact Rigid, impact Soft, impact Soft, impact Light, ' +
      'notification Success, notification Warning, notification Error, firm: impact Light',
  ],
  [
    'Android 14',
    34,
    'effect Virtual_Key, effect Segment_Tick, effect Long_Press, effect Long_Press, effect Segment_Frequent_Tick, ' +
      'effect Gesture_End, effect Confirm, effect Confirm, notification Warning, effect Reject, firm: effect Segment_Tick',
  ],
  [
    'Android 13',
    33,
    'effect Virtual_Key, effect Clock_Tick, effect Long_Press, effect Long_Press, effect Clock_Tick, ' +
      'effect Gesture_End, effect Confirm, effect Confirm, notification Warning, effect Reject, firm: effect Clock_Tick',
  ],
  [
    'Android 10',
    29,
    'effect Virtual_Key, effect Clock_Tick, effect Long_Press, effect Long_Press, effect Clock_Tick, ' +
      'effect Virtual_Key, effect Virtual_Key, notification Success, notification Warning, notification Error, ' +
      'firm: effect Clock_Tick',
  ],
])('plays each cue as %s has it', async (_phone, level, expected) => {
  const cues = await cuesOn(level);
  for (const cue of CUES) cues[cue]();
  // The loop calls `ratchet` without an argument, which is the soft tooth. This extra call must
  // stay last, because the last feedback is the one labelled `firm`.
  cues.ratchet(true);
  const feedbacks = played.mock.calls.map(([feedback]) => feedback);
  expect([...feedbacks.slice(0, -1), `firm: ${feedbacks.at(-1)}`].join(', ')).toBe(expected);
});

it('says nothing when the phone plays no feedback', async () => {
  const { tap } = await cuesOn(null);
  played.mockRejectedValue(new Error('no haptics'));
  expect(tap()).toBeUndefined();
  // An unhandled rejection would fail the run.
  await new Promise((resolve) => setTimeout(resolve, 0));
});
