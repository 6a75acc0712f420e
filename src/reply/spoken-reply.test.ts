/*
 * Checks the spoken words of a reply, first for Markdown alone and then with phases placed in the
 * text.
 */
import { expect, it } from 'vitest';

import { toPhase } from '@/message/phases';

import { spokenReply } from './spoken-reply';

it.each([
  ['## Tides\nThey **rise** and\nfall, see [why](https://a.b).', 'Tides\nThey rise and fall, see why.'],
  ['- One\n  - Two `x`\n- [ ] Three\n\n---\n\n> Said', 'One\nTwo x\nThree\nSaid'],
  ['| A | B |\n| - | - |\n| 1 &amp; 2 | **3** |', 'A, B\n1 & 2, 3'],
  ['Look:\n```ui\n<stat label="Rent" value="900"/>\n```\n```mermaid\na-->b\n```', 'Look:\nRent: 900\nDiagram'],
])('reads "%s" out as its words alone', (content, words) => {
  expect(spokenReply(content, [])).toBe(words);
});

it('leaves out the work, and says in its place what was made', () => {
  const day = { date: '2026-05-01', code: 3, max: 21, min: 12 };
  // The search ends at 12, so "Let me look." is dropped. The weather stands at 22, after "The
  // coast:", and the document has no offset, so it comes last.
  const phases = [
    { kind: 'search', query: 'weather', contentOffset: 12 },
    { kind: 'weather', place: 'Lisbon', temp: 18.4, code: 3, tempUnit: 'C', daily: [day], contentOffset: 22 },
    { kind: 'document', title: 'Packing' },
  ].flatMap((raw, index) => toPhase(raw, 'm', index) ?? []);
  const said = spokenReply('Let me look.The coast: Take a coat.', phases).split('\n');
  // The degrees are matched by shape alone, as the units come from weatherUnits().
  expect(said).toEqual(['The coast:', expect.stringMatching(/^Lisbon: \d+°, Overcast, low \d+°, high \d+°$/), 'Take a coat.', expect.stringContaining('Packing')]);
});
