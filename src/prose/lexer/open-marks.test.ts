/*
 * Checks what readers see of Markdown that is cut off while it is being written. A table of
 * cut-off strings goes straight to `closeMarks` and is compared exactly, while the last test sends
 * each prefix of a sample reply through a block lexer and searches the words of its tokens for
 * leftover marks.
 */
import type { Token, Tokens } from 'marked';
import { expect, test } from 'vitest';

import { createBlockLexer } from '../lexer';
import { closeMarks } from './open-marks';

// In "a **bold*" the last star cannot close "**", so it is cut off and the rest is closed anew.
// "***" is kept as "*" and then "**", so "a ***both**" lacks just one star. "[1. one" gets a
// backslash because without its bracket the line would begin a list.
test.each([
  ['a **bold wo', 'a **bold wo**'],
  ['a **', 'a '],
  ['a **bold*', 'a **bold**'],
  ['a **~', 'a '],
  ['a *slanted **and bold', 'a *slanted **and bold***'],
  ['a ***both', 'a ***both***'],
  ['a ***both**', 'a ***both***'],
  ['~~old~', '~~old~~'],
  ['2 * 3 ** 4 and snake_case_', '2 * 3 ** 4 and snake_case'],
  ['a *(slanted) aside', 'a *(slanted) aside*'],
  ['width*height is', 'width*height is'],
  ['all *.ts files in ~/notes and ~', 'all *.ts files in ~/notes and '],
  ['[a](https://a.com/**b) c', '[a](https://a.com/**b) c'],
  ['`a ** b` and `*`', '`a ** b` and `*`'],
  ['see [the pa', 'see the pa'],
  ['see [the page](https://exa', 'see the page'],
  ['[1. one', '1\\. one'],
  ['see\n[- one', 'see\n\\- one'],
  ['see [1. one', 'see 1. one'],
  ['see [`code`](https://en.wiki/a_(b', 'see `code`'],
  ['see [the page](https://exa.com) no', 'see [the page](https://exa.com) no'],
  ['[![badge](a.png)](https://exa', '![badge](a.png)'],
  ['see [![bad', 'see '],
  ['see [![badge](a.p', 'see '],
  ['**see [the pa', '**see the pa**'],
  ['look ![a pict', 'look '],
  ['look !', 'look '],
  ['one<br', 'one'],
  ['1 < 2', '1 < 2'],
  ['one\\\n', 'one'],
  ['$$\n', ''],
  ['$$\nx_1 [2\n$', '$$\nx_1 [2$$'],
  ['$$x^2$', '$$x^2$$'],
  ['$$x$$ is', '$$x$$ is'],
  ['it costs $', 'it costs $'],
])('%j shows as %j', (open, shown) => {
  expect(closeMarks(open)).toBe(shown);
});

const REPLY = `## A *short* title

Some **bold, *slanted* and ~~old~~ words**, \`code\`, a [link to **a page**](https://example.com/a_(b)) and ![a picture](a.png).

- [x] done with *this*
- [ ] open
   1. first
      - deep

> quoted __words__
>
> - and an item

| a **b** | c |
|---|---|
| [d](e) | \`f\` |`;

/** What is read on the screen, a line for each text. */
function wordsIn(tokens: readonly Token[]): string[] {
  // An item without tokens gives "-", so that a bare bullet fails the last test.
  return tokens.flatMap((token): string[] => {
    switch (token.type) {
      case 'list':
        return (token as Tokens.List).items.flatMap((item) => wordsIn(item.tokens).concat(item.tokens.length ? [] : ['-']));
      case 'table':
        return [token.header, ...token.rows].flat().flatMap((cell: Tokens.TableCell) => wordsIn(cell.tokens));
      case 'codespan':
      case 'image':
        return [token.text];
      default:
        return 'tokens' in token && token.tokens ? wordsIn(token.tokens) : 'text' in token ? [token.text] : [];
    }
  });
}

// One lexer takes all prefixes in order, from one character to the whole reply.
test('a reply shows no marks at any point of its arrival', () => {
  const lexGrowing = createBlockLexer();
  for (let length = 1; length <= REPLY.length; length += 1) {
    const shown = wordsIn(lexGrowing(REPLY.slice(0, length))).join('\n');
    // The second alternative finds lines that hold only a dash or a number, such as "1.".
    expect(shown, REPLY.slice(0, length)).not.toMatch(/[*_~`[\]<>#|]|^ *(-|\d+\.?) *$/m);
  }
});
