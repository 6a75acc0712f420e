import { expect, test } from 'vitest';

import { beginDrawing, createFadeClock, endDrawing, FadeFrame, forgetBefore, isBusy, type FadeClock } from './fade-clock';

const revealingClock = () => Object.assign(createFadeClock(), { revealing: true });

/** Draws a text of one run and gives its parts as "text@opacity". */
function draw(clock: FadeClock, text: string, now: number, key = '0') {
  const frame = new FadeFrame(clock, key, now);
  const fades = frame.note(text, 0);
  frame.finish(text.length);
  const parts = fades ? frame.parts(text, 0).map((part) => `${part.text}@${part.opacity}`) : [text];
  return { parts, moving: frame.moving };
}

const births = (clock: FadeClock, key = '0') => clock.entries.get(key)?.births ?? [];

test('a new word comes up along the curve and has landed a little before its end', () => {
  const clock = revealingClock();
  draw(clock, 'Hello', 1000);
  const { born } = births(clock)[0]!;
  expect(draw(clock, 'Hello', born + 140).parts).toEqual(['Hello@0.5']);
  expect(draw(clock, 'Hello', born + 401)).toEqual({ parts: ['Hello@0.99'], moving: true });
  expect(draw(clock, 'Hello', born + 401.2)).toEqual({ parts: ['Hello'], moving: false });
});

test.each([
  { pause: 50, spread: 50 },
  { pause: 100, spread: 16 },
])('the words of a delivery after $pause ms are born over the last $spread ms', ({ pause, spread }) => {
  const clock = revealingClock();
  draw(clock, 'first', 1000);
  const now = 1000 + pause;
  // Of 20 new characters, words begin after 8 and 16. The second would follow within 30 ms and fades with the first.
  draw(clock, `first${' '.repeat(8)}b${' '.repeat(7)}cccc`, now);
  expect(births(clock)).toHaveLength(2);
  expect(births(clock)[1]?.born).toBeCloseTo(now - spread * 0.6);
});

test('a long text shows whole when it is first seen, a short one fades in', () => {
  const clock = revealingClock();
  expect(draw(clock, 'word '.repeat(40), 1000, '0').moving).toBe(false);
  expect(draw(clock, 'word '.repeat(20), 1000, '1').moving).toBe(true);
});

test('the rest of a word that was cut fades on its own once nothing is left to join', () => {
  const clock = revealingClock();
  draw(clock, 'Hel', 1000);
  draw(clock, 'Hello', 1100);
  expect(births(clock).map((birth) => birth.at)).toEqual([0]);
  draw(clock, 'Hello', 2000);
  draw(clock, 'Hello-there', 2050);
  expect(births(clock).map((birth) => birth.at)).toEqual([5]);
});

test('a character in several pieces is never cut by a fade', () => {
  const clock = revealingClock();
  draw(clock, 'Hi 👩', 1000);
  draw(clock, 'Hi 👩', 2000);
  expect(draw(clock, 'Hi 👩\u200d💻 you', 2050).parts[0]).toBe('Hi 👩\u200d💻 @1');
});

test('a text that shrinks loses the runs beyond its end', () => {
  const clock = revealingClock();
  draw(clock, 'one', 1000);
  draw(clock, 'one two', 1100);
  draw(clock, 'one', 1150);
  expect(births(clock).map((birth) => birth.at)).toEqual([0]);
});

test.each([
  { words: 12, revealing: true, fades: true },
  { words: 13, revealing: true, fades: false },
  { words: 5, revealing: false, fades: false },
])('at the hand-over $words words with reveal $revealing fade: $fades', ({ words, revealing, fades }) => {
  const clock = createFadeClock();
  const text = 'a '.repeat(words);
  const drawing = { moves: true, revealing, fresh: true, pace: 'calm' } as const;
  beginDrawing(clock, { ...drawing, text });
  expect(draw(clock, text, 1000).moving).toBe(fades);
  endDrawing(clock);
  // What comes later fades in any case, while words are revealed.
  beginDrawing(clock, { ...drawing, text: `${text} later` });
  expect(draw(clock, `${text} later`, 3000).moving).toBe(revealing);
});

test('earlier blocks are forgotten once they have no fading words', () => {
  const clock = revealingClock();
  draw(clock, 'one', 1000, '0');
  draw(clock, 'item', 1000, '2.0.0');
  expect(isBusy(clock, 2, 1100)).toBe(true);
  forgetBefore(clock, 3, 1100);
  expect([...clock.entries.keys()]).toEqual(['0', '2.0.0']);
  forgetBefore(clock, 3, 2000);
  expect(clock.entries.size).toBe(0);
  // Drawn again, an earlier block does not fade.
  expect(draw(clock, 'one', 2100, '0').moving).toBe(false);
});
