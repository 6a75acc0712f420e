/*
 * Checks the parts of the roller that need no mounted view: taking lines into a book, reading them
 * as rows, finding and wrapping runs, and the coasting distance. The book and the prose state are
 * changed in place, so the order of calls within a test matters.
 */
import { expect, it } from 'vitest';

import { inlineRuns, wrapRuns } from './inline-runs';
import { createRollBook, rollRows, takeTail } from './roll-book';
import { createProseState, documentRows, sourceRows, type ProseLook } from './roller-rows';
import { driftOf } from './use-roll-scroll';

const tail = (total: number, count = 40) => ({
  total,
  lines: Array.from({ length: Math.min(count, total) }, (_, index) => `line ${total - Math.min(count, total) + index}`),
});

it('takes each line once, keeps what may be seen and starts near the end of a long text', () => {
  const book = createRollBook();
  takeTail(book, { total: 100, lines: tail(100, 100).lines }, 9, sourceRows);
  // The first call fixes the start at two windows before the end: 100 - 2 * 9 = 82, which leaves
  // rows 82 to 99.
  expect(rollRows(book).map(({ index }) => index)).toEqual(Array.from({ length: 18 }, (_, place) => 82 + place));
  takeTail(book, tail(110), 9, sourceRows);
  expect(book.total).toBe(110);
  expect(rollRows(book).at(-1)).toMatchObject({ index: 109, number: 110, text: 'line 109' });
  // Steps of 20 stay within the 40 lines of a tail, so no line is missed. The last total is 390,
  // and 9 + 120 = 129 rows remain, from index 261.
  for (let total = 130; total < 400; total += 20) takeTail(book, tail(total), 9, sourceRows);
  expect(book.rows.size).toBe(129);
});

it('begins afresh where lines were missed', () => {
  const book = createRollBook();
  takeTail(book, { total: 2, lines: ['```', 'code'] }, 9, documentRows);
  takeTail(book, { total: 11, lines: ['text'] }, 9, documentRows);
  expect(rollRows(book).map(({ kind }) => kind)).toEqual(['code', 'text']);
});

it.each<[string, ProseLook[]]>([
  ['- [x] Ship it', [{ kind: 'item', marker: '•', runs: [{ text: 'Ship it' }] }]],
  ['3) Third', [{ kind: 'item', marker: '3.', runs: [{ text: 'Third' }] }]],
  ['### Title ###', [{ kind: 'heading', runs: [{ text: 'Title' }] }]],
  ['#Title', [{ kind: 'text', runs: [{ text: '#Title' }] }]],
  ['> said', [{ kind: 'quote', runs: [{ text: 'said' }] }]],
  ['| a | | b |', [{ kind: 'text', runs: [{ text: 'a · b' }] }]],
  ['***', []],
  ['| --- | :--: |', []],
])('reads %j', (line, rows) => expect(documentRows(line, 0, createProseState())).toEqual(rows));

it('collapses blank lines, but not within code', () => {
  const prose = createProseState();
  // The first blank gives no row because the state starts out as blank. Fences give none either,
  // but the empty line between them is a code row and clears the blank flag, so the blank after
  // the closing fence counts again.
  const rows = ['', 'a', '', '', '~~~', '', '~~~', '', 'b'].flatMap((line, index) => documentRows(line, index, prose));
  expect(rows.map(({ kind }) => kind)).toEqual(['text', 'blank', 'code', 'blank', 'text']);
});

it('finds looks within a line', () => {
  expect(inlineRuns('**bold** and *it* and `x`, **5** of _6_ in a_b_c, 2*3*4')).toEqual([
    { text: 'bold', bold: true },
    { text: ' and ' },
    { text: 'it', italic: true },
    { text: ' and ' },
    { text: 'x', code: true },
    { text: ', ' },
    { text: '5', bold: true },
    { text: ' of ' },
    { text: '6', italic: true },
    { text: ' in a_b_c, 2*3*4' },
  ]);
  expect(inlineRuns('[site](address) ![pic](p.png)')).toEqual([{ text: 'site' }]);
});

it('wraps between words, whatever their looks', () => {
  const words = Array.from({ length: 10 }, () => 'ninewords').join(' ');
  // Four words of nine letters take 39 characters with the spaces between them and a fifth would
  // make 49, so ten words fall into lines of 4, 4 and 2.
  expect(wrapRuns(inlineRuns(words)).map(([run]) => run!.text.trim().split(' ').length)).toEqual([4, 4, 2]);
  const lines = wrapRuns(inlineRuns('one **two** three'), 9);
  expect(lines).toEqual([[{ text: 'one ' }, { text: 'two', bold: true }, { text: ' ' }], [{ text: 'three' }]]);
});

it('coasts further the faster the strip was', () => {
  // A speed of 20 counts as resting and gets the least drift, 8. At 300 the drift is in proportion
  // to the speed; at 600 it would be about 92 and is held at 72.
  expect([20, 300, 600].map((speed) => Math.round(driftOf(speed)))).toEqual([8, 46, 72]);
});
