/*
 * Tests how bursts of text become steadily appearing words, without a browser or real time. play()
 * stands in for the hook: it keeps the reveal state, feeds the clock made-up frame times and
 * records each drawing. The later tests call firstWordEnd and followText directly, with exact
 * character counts.
 */
import { expect, test } from 'vitest';

import { firstWordEnd, isWordEnd } from '@/foundation/word-ends';

import { createRevealClock } from './reveal-clock';
import { followText, startReveal } from './reveal-state';

const FRAME = 1000 / 60;

/** Plays out a text that arrives in bursts, one every so many milliseconds, and gives what was shown at each drawing. */
function play(text: string, burst: number, every: number) {
  const clock = createRevealClock();
  let state = startReveal('', true);
  const drawings: { at: number; shown: number }[] = [];
  const draw = (at: number, next: typeof state) => {
    state = next;
    clock.noteDrawing(state.text, state.shown, at);
    drawings.push({ at, shown: state.shown });
  };
  // Gives the clock an empty text to compare with; the first drawing of a null text counts as no
  // growth, so the first burst would go unnoted.
  clock.noteDrawing('', 0, 0);
  let arrived = '';
  for (let now = 0; state.shown < text.length; now += FRAME) {
    const before = arrived;
    arrived = text.slice(0, (Math.floor(now / every) + 1) * burst);
    // The clock takes new text only while shown words lag behind. Otherwise followText draws at
    // once, starting with the first new word.
    if (arrived !== before && !clock.takes(arrived, now)) draw(now, followText(state, arrived, false));
    const next = clock.step({ live: arrived.length < text.length, now, dt: FRAME });
    if (next.shown !== state.shown) draw(now, { ...state, ...next });
  }
  return drawings;
}

const english = 'The quick brown fox jumps over the lazy dog, and then it rests. '.repeat(12);
const chinese = '古人看太阳过日子。他们把太阳在一年里走过的路分成二十四段，每段十五度。'.repeat(12);

test.each([
  ['English', english, 40],
  ['Chinese', chinese, 40],
])('%s appears steadily, by whole words', (_, text, burst) => {
  const steps = play(text, burst, 400);
  expect(steps.slice(0, -1).every(({ shown }) => isWordEnd(text, shown))).toBe(true);
  // Bursts come 400 ms apart, so a limit of 200 fails if the words run out before the next burst.
  const pauses = steps.slice(1).map(({ at }, index) => at - steps[index]!.at);
  expect(Math.max(...pauses)).toBeLessThan(200);
  const jumps = steps.slice(1).map(({ shown }, index) => shown - steps[index]!.shown);
  expect(Math.max(...jumps)).toBeLessThan(12);
  // All is out soon after the last burst.
  expect(steps.at(-1)!.at).toBeLessThan(Math.ceil(text.length / burst) * 400 + 500);
});

test('what arrives while words appear is drawn with the next of them', () => {
  // A burst drawn by itself while words still wait would repeat the length before it, which the
  // Set would drop.
  const lengths = play(english, 30, 100).map(({ shown }) => shown);
  expect(lengths).toEqual([...new Set(lengths)]);
});

// Offsets count UTF-16 units, so a surrogate pair must stay whole, as must a Thai letter with its
// marks.
test.each([
  ['one two', 0, 'one '],
  ['one\n\n two three', 3, '\n\n two '],
  ['one', 0, 'one'],
  ['汉字。', 0, '汉'],
  ['汉字。再', 1, '字。'],
  ['他说「好」', 1, '说'],
  ['他说「好」', 2, '「好」'],
  ['𠀀𠀁', 0, '𠀀'],
  ['กี่โมง', 0, 'กี่'],
  ['', 0, ''],
])('the first word of %j from %i on is %j', (text, start, word) => {
  expect(text.slice(start, firstWordEnd(text, start))).toBe(word);
});

const LONG = 'word '.repeat(100);

test('text that was written while nobody looked is there at once', () => {
  // 500 new characters exceed CAUGHT_UP_FROM, but only a text that hasn't grown yet skips ahead.
  expect(followText(startReveal('a ', false), `a ${LONG}`, false).shown).toBe(502);
  expect(followText(startReveal('', true), LONG, false).shown).toBe(5);
  expect(followText(startReveal('', true), LONG, true).shown).toBe(500);
});

test('a reply that failed comes back whole when it is carried on, and one that starts over is played out', () => {
  // Emptying the text keeps its 12 shown characters as known. A text starting with them resumes at
  // 12, any other at its first word.
  const failed = followText(startReveal('Some words. ', true), '', false);
  expect(followText(failed, 'Some words. And more.', false).shown).toBe(12);
  expect(followText(failed, 'Other words.', false).shown).toBe(6);
});
