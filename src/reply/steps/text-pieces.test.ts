import { expect, it } from 'vitest';

import { piecesOf } from './text-pieces';

it.each(['Z|o|ë|’|s| |c|a|f|e\u0301', 'A|n|a|’|s| |👨‍👩‍👧‍👦|,| |👍🏽| |1️⃣', 'I|n| |🇵🇹|🇳🇱| |🏴󠁧󠁢󠁷󠁬󠁳󠁿', '天|気|を|調|べ|た', ''])('letters of "%s"', (parted) => {
  expect(piecesOf(parted.replaceAll('|', ''))).toEqual(parted.split('|').filter(Boolean));
});

it('moves long texts word by word', () => {
  expect(piecesOf('x'.repeat(32))).toHaveLength(32);
  expect(piecesOf('Searched the web and read 5 pages')).toEqual(['Searched ', 'the ', 'web ', 'and ', 'read ', '5 ', 'pages']);
});

it.each(['Checked the weather in القاهرة', 'ירושלים', 'Read हिन्दी.md', 'Read \u1112\u1161\u11ab.txt', '𞤀𞤁'])('keeps "%s" whole', (text) => {
  expect(piecesOf(text)).toEqual([text]);
});
