/*
 * Checks that a diagram is told as its kind and then its words, each once and in the order of the
 * source, though the drawing has "Shop" last and twice.
 */
import { expect, it } from 'vitest';

import { diagramWords } from './diagram-words';

/**
 * Only a tspan with an x begins a line, so a space is put between "open?" and "Yes" but none
 * within a line.
 */
const rows = '<text y="1"><tspan x="0" dy="1"><tspan>Depot</tspan><tspan> open?</tspan></tspan><tspan x="0" dy="2"><tspan>Yes &amp; no</tspan></tspan></text>';

it.each([
  ['flowchart TD\n a[Shop]-->b[Depot open?<br>Yes & no]', `<svg><style>text { x: 1 }</style>${rows}<text>Shop</text><text>Shop</text></svg>`, 'Flowchart: Shop, Depot open? Yes & no'],
  ['---\ntitle: pie\n---\n%% graph\nsequenceDiagram\n a->>b: Hi', null, 'Sequence diagram'],
  ['  stateDiagram-v2\n [*] --> On', '<svg><text></text></svg>', 'State diagram'],
  ['unheard-of', null, 'Diagram'],
])('names a diagram by its kind and its words: %s', (source, svg, words) => {
  expect(diagramWords(source, svg === null ? null : { svg })).toBe(words);
});
