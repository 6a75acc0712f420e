import { array, assert, constantFrom, property } from 'fast-check';
import { expect, test } from 'vitest';

import type { Phase } from '@/message/phases';

import { placeSteers } from './place-steers';
import { inOwnOrder } from './render-plan';

const thought = (text: string, durationMs = 0, more: object = {}): Phase => ({ kind: 'thought', contentOffset: 5, text, durationMs, ...more });
const steer = (content = 'Stop', contentOffset = 5): Phase => ({ kind: 'steer', content, contentOffset });
const search = (contentOffset = 5): Phase => ({ kind: 'search', contentOffset, sources: 0 });

const phasesOf = (placed: readonly { phase: Phase }[]) => placed.map(({ phase }) => phase);

test.each<[string, Phase[], Phase[], Phase[]]>([
  ['a steer keeps its place before what turned up ahead of it', [search(0), steer()], [search(0), search(), steer()], [search(0), steer(), search()]],
  ['what belongs elsewhere in the text stays ahead', [search(0), steer()], [search(0), search(2), steer()], [search(0), search(2), steer()]],
  ['a changed steer is another one', [steer()], [search(), steer('Go')], [search(), steer('Go')]],
  [
    'a thought that went on is cut in two',
    [thought('Hm. ', 300), steer()],
    [thought('Hm. Well. ', 800, { pending: true }), steer(), search()],
    [thought('Hm. ', 300), steer(), thought('Well. ', 500, { pending: true }), search()],
  ],
  ['a thought that was broken into is over', [], [thought('Hm.', 0, { pending: true }), steer()], [thought('Hm.'), steer()]],
])('%s', (_, before, now, drawn) => {
  expect(phasesOf(placeSteers(inOwnOrder(before), now))).toEqual(drawn);
});

test('a cut thought keeps its place among the reply’s own phases, and its halves stay the same objects', () => {
  const first = placeSteers(placeSteers([], [thought('Hm. '), steer()]), [thought('Hm. Well. '), steer()]);
  expect(first.map(({ own }) => own)).toEqual([0, 1, undefined]);
  const again = placeSteers(first, [thought('Hm. Well. '), steer(), search()]);
  expect(phasesOf(again).slice(0, 3).every((phase, index) => phase === first[index]?.phase)).toBe(true);
});

test('no word of a thought is lost or said twice, wherever it is broken into', () => {
  assert(
    property(array(constantFrom('think', 'steer'), { maxLength: 12 }), (events) => {
      let said = '';
      let placed = inOwnOrder([]);
      let steers: Phase[] = [];
      events.forEach((event, index) => {
        if (event === 'think') said += `${index} `;
        else steers = [...steers, steer(`${index}`)];
        placed = inOwnOrder(phasesOf(placeSteers(placed, [thought(said), ...steers])));
      });
      const words = phasesOf(placed).map((phase) => (phase.kind === 'thought' ? phase.text : ''));
      expect(words.join('')).toBe(said);
    }),
  );
});
