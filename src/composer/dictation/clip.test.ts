import { expect, it } from 'vitest';

import { boostQuietClip, createClip } from './clip';
import { barShare, heardSpeech, LEVEL_HISTORY, pushLevel, type Levels } from './levels';

const RATE = 16_000;
const tone = (height: number, length: number) => Int16Array.from({ length }, (_, at) => (at % 2 ? height : -height));

it.each([
  [0.02, null, true],
  [0.015, 0.002, true],
  [0.01, 0.002, false],
  [0.0025, 0.0001, false],
  [0.015, null, false],
])('peak %d over a room of %s is speech: %s', (peak, quietest, isSpeech) => {
  expect(heardSpeech(peak, quietest)).toBe(isSpeech);
});

it.each([
  ['raises by 16 at most', [1000, -3], [16_000, -48]],
  ['raises to a fixed height', [10_000, 5000], [22_937, 11_468]],
  ['leaves what is loud enough', [20_000, 1], [20_000, 1]],
  ['leaves the lowest value there is', [-32_768, 9], [-32_768, 9]],
  ['leaves silence', [0, 0], [0, 0]],
])('%s', (_, quiet, expected) => {
  const samples = Int16Array.from(quiet);
  boostQuietClip(samples);
  expect([...samples]).toEqual(expected);
});

it('keeps the newest levels', () => {
  let levels: Levels = [];
  for (let level = 0; level <= LEVEL_HISTORY; level += 1) levels = pushLevel(levels, level);
  expect([levels.length, levels[0], levels.at(-1)]).toEqual([LEVEL_HISTORY, 1, LEVEL_HISTORY]);
  expect([barShare(0), barShare(0.01), barShare(0.3)]).toEqual([0, 0.2, 1]);
});

it('tells a recording that is worth sending, and writes it as a file that others can read', () => {
  const clip = createClip();
  clip.add(tone(900, 7999));
  expect(clip.problem(RATE)).toMatch(/too short/);
  clip.add(tone(900, 1));
  expect(clip.problem(RATE)).toBeNull();

  const file = clip.file(RATE);
  const header = new DataView(file.buffer);
  expect(new TextDecoder('latin1').decode(file).match(/^RIFF.{4}WAVEfmt .{20}data/s)).toBeTruthy();
  expect([header.getUint32(4, true), header.getUint32(24, true), header.getUint32(40, true)]).toEqual([16_036, RATE, 16_000]);
  expect([header.getInt16(44, true), header.getInt16(46, true)]).toEqual([-14_400, 14_400]);

  const silence = createClip();
  for (let buffer = 0; buffer < 4; buffer += 1) silence.add(tone(20, 4000));
  expect(silence.problem(RATE)).toMatch(/Didn’t hear anything/);
});
