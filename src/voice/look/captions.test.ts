/*
 * Runs timed pieces of speech through the caption chain with nothing drawn. Pieces pushed into a
 * track become a view of words at a playhead, the placement gives those words a left edge, and the
 * glide follows a focus number. Text is measured as ten a character with a blank of four, so the
 * expected places can be worked out by hand. The track and the placement remember earlier calls,
 * so the order of calls within a test matters.
 */
import { expect, it } from 'vitest';

import { createGlide, stepGlide } from './caption-glide';
import { CaptionPlacement } from './caption-placement';
import { plainWords } from './caption-reading';
import { CaptionTrack, HOLD_MS } from './caption-track';

/** Each piece arrives at the moment its sound ends, so that the playhead is the clock less what it holds back. */
function trackOf(...pieces: [delta: string, start: number, end: number][]) {
  const track = new CaptionTrack();
  for (const [delta, start_ms, end_ms] of pieces) track.push({ delta, start_ms, end_ms }, end_ms);
  return { track, at: (playhead: number) => track.view(playhead + HOLD_MS) };
}

const spans = (view: ReturnType<CaptionTrack['view']>) => view.words.map(({ text, startMs, endMs }) => [text, startMs, endMs]);

it('shares the time of a piece among its words and joins what belongs together', () => {
  const { track, at } = trackOf([' hello world', 1000, 2000], ['s again', 2000, 2600], ['', 2600, 2600]);
  // A piece whose end is NaN adds no word, and the words already there keep their times.
  track.push({ delta: ' never', start_ms: 900, end_ms: NaN }, 0);
  // The first piece lasts 1000 ms for ten letters, so each word gets 500. The "s" has no blank
  // before it and joins "world" without moving its end, which leaves 2000 to 2600 to "again".
  expect(spans(at(1000))).toEqual([['hello', 1000, 1500], ['worlds', 1500, 2000], ['again', 2000, 2600]]);
});

it('knows the word being spoken, its phrase and its sentence', () => {
  const { at } = trackOf([' Hi', 0, 200], [' there.', 200, 600], [' How', 700, 900], [' are', 900, 1000], [' you', 1000, 1200]);
  expect(at(-1)).toMatchObject({ words: [], focus: -1, present: false });
  expect(plainWords(at(900))).toBe('How are you');
  // At 950 half of "are" (900 to 1000) has passed, and it has index 1, hence 1.5.
  expect(at(950)).toMatchObject({ focus: 1.5, sentence: 3, present: true });
  expect(at(1200 + 2399).present).toBe(true);
  expect(at(1200 + 2400).present).toBe(false);
  // The clock of the captions never runs backwards.
  expect(at(0).focus).toBe(2);
});

it('parts the words of scripts without blanks, and ends their sentences', () => {
  const { at } = trackOf(['你好', 0, 200], ['吗？我', 200, 500], ['很好。', 500, 800]);
  // The question mark stays with its word and ends the sentence, so 我 from the same piece waits
  // for the next view.
  expect(spans(at(0)).map(([text]) => text)).toEqual(['你', '好', '吗？']);
  const view = at(500);
  expect(view.words.map(({ text }) => text)).toEqual(['我', '很', '好。']);
  expect(plainWords(view)).toBe('我很好。');
  const placement = new CaptionPlacement((text) => text.length * 10, 4);
  // These words are set without the blank of 4, or the places would be 0, 14 and 28.
  expect(placement.update(view)!.words.map(({ left }) => left)).toEqual([0, 10, 20]);
});

it('lays a new sentence out behind the old one, which leaves', () => {
  const placement = new CaptionPlacement((text) => text.length * 10, 4);
  const word = (id: number, text: string) => ({ id, text, startMs: 0, endMs: 0, tight: false });
  const view = (sentence: number, ...words: ReturnType<typeof word>[]) => ({ words, sentence, focus: 0, present: true });
  placement.update(view(1, word(1, 'ab'), word(2, 'c')));
  expect(placement.update(view(1, word(1, 'ab'), word(2, 'c')))).toBeNull();
  placement.update(view(1, word(1, 'ab'), word(2, 'cde')));
  const next = placement.update(view(4, word(4, 'f')))!;
  // "cde" starts at 20 + 4 = 24 and ends at 54, so "f" starts at 58.
  expect(next.words.map(({ id, left, leaving }) => [id, left, leaving])).toEqual([[1, 0, true], [2, 24, true], [4, 58, false]]);
  // No word has id 3, yet it gets a centre, 51, midway between 39 and 63, so that a focus passing
  // from 2 to 4 has somewhere to go.
  expect(next.centres).toEqual([10, 39, 51, 63]);
  expect(placement.update(view(5, word(5, 'g')))!.words.map(({ id }) => id)).toEqual([4, 5]);
});

it('glides forward and settles on its word', () => {
  const glide = createGlide();
  expect(stepGlide(glide, 3, 0)).toBe(3);
  const steps = Array.from({ length: 90 }, (_, frame) => stepGlide(glide, 20, (frame + 1) * 16));
  // From 3 towards 20, the first frame already has to be within 6 of the goal.
  expect(steps[0]).toBeGreaterThanOrEqual(14);
  expect(steps).toEqual([...steps].sort((a, b) => a - b));
  expect(steps.at(-1)).toBe(20);
  // A goal that lies behind is taken at once.
  expect(stepGlide(glide, 19, 2000)).toBe(19);
});
