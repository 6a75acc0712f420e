import { expect, it } from 'vitest';

import { piecesOf } from './text-pieces';

const signs = new Intl.Segmenter('en', { granularity: 'grapheme' });

it.each(['Zoë’s cafe\u0301', 'Ana’s 👨‍👩‍👧‍👦, 👍🏽 1️⃣', 'In 🇵🇹🇳🇱 🏴󠁧󠁢󠁷󠁬󠁳󠁿', '天気を調べた', ''])('letters of "%s"', (text) => {
  expect(piecesOf(text)).toEqual([...signs.segment(text)].map(({ segment }) => segment));
});

it('moves long texts word by word', () => {
  expect(piecesOf('x'.repeat(32))).toHaveLength(32);
  expect(piecesOf('Searched the web and read 5 pages')).toEqual(['Searched ', 'the ', 'web ', 'and ', 'read ', '5 ', 'pages']);
});

it.each(['Checked the weather in القاهرة', 'ירושלים', 'Read हिन्दी.md', 'Read \u1112\u1161\u11ab.txt', '𞤀𞤁'])('keeps "%s" whole', (text) => {
  expect(piecesOf(text)).toEqual([text]);
});
