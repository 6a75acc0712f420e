import { expect, test } from 'vitest';

import { splitMediaLines } from './media-lines';

const VIDEO = 'https://example.com/a.mp4';

/** The pieces of a text in short: prose as it is, media in angle brackets. */
const piecesOf = (text: string, held = false) =>
  splitMediaLines(text, 0, held).map((part) => (part.type === 'text' ? part.text : `<${part.media.title ?? part.media.url}>`));

test.each([
  [`a\n${VIDEO}\nb`, ['a\n', `<${VIDEO}>`, 'b']],
  [`<${VIDEO}> \t`, [`<${VIDEO}>`]],
  [`${VIDEO}!`, [`<${VIDEO}>`]],
  [`![The talk](<${VIDEO}> "in full")\n`, ['<The talk>']],
  [`**The talk:** ${VIDEO}.\nb`, ['**The talk:** ', `<${VIDEO}>`, 'b']],
  [`The talk: [here](${VIDEO}) !`, ['The talk: ', '<here>']],
  [`- The talk: ${VIDEO}`, [`- The talk: ${VIDEO}`]],
  [`  1. The talk: ${VIDEO}`, [`  1. The talk: ${VIDEO}`]],
  [`> ${VIDEO}`, [`> ${VIDEO}`]],
  [`See ${VIDEO} first`, [`See ${VIDEO} first`]],
  ['https://example.com/page', ['https://example.com/page']],
  [`~~~~\n~~~\n${VIDEO}\n~~~~\n${VIDEO}`, [`~~~~\n~~~\n${VIDEO}\n~~~~\n`, `<${VIDEO}>`]],
])('%j', (text, pieces) => {
  expect(piecesOf(text)).toEqual(pieces);
});

test.each([
  ['h', ''],
  ['!', ''],
  ['![The ta', ''],
  ['[The talk](https://exa', ''],
  [VIDEO, ''],
  ['<https:', ''],
  [`The talk: ${VIDEO}.`, 'The talk: '],
  ['The talk: ht', 'The talk: '],
  ['how', 'how'],
  ['[1] is a note', '[1] is a note'],
  [`See ${VIDEO}`, `See ${VIDEO}`],
  [`\`\`\`\n${VIDEO}`, `\`\`\`\n${VIDEO}`],
])('while it is written, of %j shows %j', (line, shown) => {
  expect(piecesOf(`a\n${line}`, true)).toEqual([`a\n${shown}`]);
  expect(piecesOf(`${line}\n`, true).join('')).not.toBe('');
});
