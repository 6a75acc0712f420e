import { expect, test } from 'vitest';

import { splitDrawnFences } from './drawn-fences';

const text = (words: string, start = 0) => ({ type: 'text', text: words, start });

test.each([
  ['no fences', [text('no fences')]],
  ['~~~ui\na\n~~~', [text('~~~ui\na\n~~~')]],
  ['````js\n```ui\na\n```\n````\n', [text('````js\n```ui\na\n```\n````\n')]],
  ['a\n```ui\nb\n```\nc', [text('a\n'), { type: 'ui', source: 'b\n', start: 2, closed: true }, text('c', 14)]],
  ['```Mermaid\nb', [{ type: 'diagram', source: 'b', start: 0, closed: false }]],
  ['```ui', [{ type: 'ui', source: '', start: 0, closed: false }]],
  ['```ui\r\nb\r\n```\r\nc', [{ type: 'ui', source: 'b\r\n', start: 0, closed: true }, text('c', 15)]],
  // A shorter fence belongs to the block, unless it may still grow.
  ['````ui\n```\n``', [{ type: 'ui', source: '```\n', start: 0, closed: false }]],
  ['```ui\na\n``` b\n```', [{ type: 'ui', source: 'a\n``` b\n', start: 0, closed: true }]],
])('%j', (source, parts) => {
  expect(splitDrawnFences(source)).toEqual(parts);
});

test.each(['`', '``', '```', '```u', '```MERM', '  ``` mer'])('holds back %j at the end, which may become a block', (line) => {
  expect(splitDrawnFences(`words\n${line}`, 10)).toEqual([text('words\n', 10)]);
  expect(splitDrawnFences(`words\n${line}x`, 10)).toEqual([text(`words\n${line}x`, 10)]);
  expect(splitDrawnFences(line)).toEqual([]);
});
