/*
 * Checks the pure helpers around the players: time texts, messages from a player's page, the page
 * and script written for it, and the sizes of frames and stage. Nothing is rendered; each test
 * compares a returned value or text.
 */
import { expect, test } from 'vitest';

import { frameMaxWidth, stageBox } from './frame-sizes';
import { readPlayerMessage } from './player-messages';
import { playerPage } from './player-page';
import { playerScript } from './player-script';
import { clock, remaining } from './time-texts';

test.each([
  [-3, '0:00'],
  [NaN, '0:00'],
  [59.9, '0:59'],
  [605, '10:05'],
  [3600, '1:00:00'],
  [3725, '1:02:05'],
])('%d seconds on a clock', (seconds, text) => {
  expect(clock(seconds)).toBe(text);
});

// An unknown duration gives dashes. At 70 of 65 the difference is -5, which the clock holds at
// 0:00.
test.each([
  [10, 0, '\u2212-:--'],
  [70, 65, '\u22120:00'],
  [0, 3725, '\u22121:02:05'],
])('what is left at %d of %d', (at, duration, text) => {
  expect(remaining(at, duration)).toBe(text);
});

test.each([
  ['player-time', 0, { type: 'time', seconds: 0 }],
  ['player-time', -1, null],
  ['player-time', '5', null],
  ['player-size', { width: 0, height: 5 }, null],
  ['player-size', 7, null],
  ['player-size', { width: 4, height: 5 }, { type: 'size', width: 4, height: 5 }],
  ['player-open', 'mailto:a@b.c', null],
  ['player-open', 'HTTPS://a.b', { type: 'open', url: 'HTTPS://a.b' }],
  ['player-ready', 'whatever', { type: 'ready' }],
  ['other', 1, null],
])('a page says %s %j', (type, data, message) => {
  expect(readPlayerMessage(JSON.stringify({ type: `korvu:${type}`, data }))).toEqual(message);
});

// The last text is valid JSON but a bare string, so parsing alone doesn't make a message.
test('what is no message is not heard', () => {
  for (const text of ['', 'null', '[', '"korvu:player-ready"']) expect(readPlayerMessage(text)).toBeNull();
});

test('words of a reply can’t end the script that they stand in', () => {
  // It stands in the address as well as in the title, so both ways into the page are tried. The
  // one closing tag left is the page's own.
  const title = '</script><img src=x onerror=alert(1)>';
  const page = playerPage({ source: { kind: 'file', url: `https://a.b/${title}`, loops: false }, title, start: 0, host: 'a.b' });
  expect(page.match(/<\/script>/g)).toHaveLength(1);
  expect(page).not.toContain('<img');
});

test.each([
  [12.7, 12],
  [-4, 0],
  [NaN, 0],
])('a start of %d is written as %d', (start, written) => {
  expect(playerScript(start)).toContain(`var from = ${written};`);
});

test('frames and the stage keep to their bounds', () => {
  expect([{ ratio: 1 }, { ratio: 3 }, { shape: 'tall' } as const].map(frameMaxWidth)).toEqual([420, 560, 236]);
  const area = { width: 390, height: 700 };
  expect(stageBox({ shape: 'strip' }, area)).toEqual({ width: 358, height: 352, isCard: true });
  // The height is the limit here: 700 × 0.5 is 350, which fits into the 390 of width.
  expect(stageBox({ ratio: 0.5 }, area)).toEqual({ width: 350, height: 700, isCard: false });
  // An area too small for the card gives zero, never a negative size.
  expect(stageBox({ shape: 'panel' }, { width: 10, height: 0 })).toEqual({ width: 0, height: 0, isCard: true });
});
