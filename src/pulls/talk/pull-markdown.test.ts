/*
 * Checks how `pullMarkdown` cuts a text into words, pictures and blocks. Most cases go through
 * `shown`, which boils each piece down to something short to compare; the one on notes looks at
 * the tokens themselves.
 */
import type { Token, Tokens } from 'marked';
import { expect, test } from 'vitest';

import { pullMarkdown } from './pull-markdown';

const wordsOf = (tokens: readonly Token[]) => tokens.map(({ raw }) => raw).join('');

/**
 * Words come out as their raw Markdown, with `small: ` before small print, a picture as its whole
 * object and a block as its type alone.
 */
const shown = (text: string) =>
  pullMarkdown(text, 'light').map((piece) => {
    if (piece.kind === 'image') return piece.image;
    return piece.kind === 'block' ? piece.block.type : `${piece.small ? 'small: ' : ''}${wordsOf(piece.tokens)}`;
  });

test('pictures with an address stand by themselves, others leave their words', () => {
  // `plan.png` is no web address, so its alt text joins the words before it.
  expect(shown('Look: [![Up &amp; well](https://x.y/b.svg)](https://x.y/up) and ![a plan](plan.png)')).toEqual([
    'Look: ',
    { src: 'https://x.y/b.svg', alt: 'Up & well', link: 'https://x.y/up' },
    ' and a plan',
  ]);
  expect(shown('<img src="https://x.y/a.png?a=1&amp;b=2" width="20px" height="10">')).toEqual([
    { src: 'https://x.y/a.png?a=1&b=2', alt: '', width: 20, height: 10 },
  ]);
});

test('small print is told from the words around it', () => {
  expect(shown('Done.<sub>by a bot</sub>Next')).toEqual(['Done.', 'small: by a bot', 'Next']);
});

test('the mark of a note becomes its title, but not in code', () => {
  const [note, code] = pullMarkdown('> [!WARNING]\n> It **leaks**\n> - here\n\n```\n> [!NOTE]\n```', 'light');
  const quote = (note as { block: Tokens.Blockquote }).block;
  // Blank lines between blocks are tokens too, of type `space`, and say nothing about the result.
  expect(quote.tokens.filter(({ type }) => type !== 'space').map(({ type, raw }) => [type, raw.trim()])).toEqual([
    ['paragraph', '**Warning**'],
    ['paragraph', 'It **leaks**'],
    ['list', '- here'],
  ]);
  // The fence is a `code` token, not a quote, so the mark inside it stays.
  expect(code).toMatchObject({ block: { type: 'code', text: '> [!NOTE]' } });
});
