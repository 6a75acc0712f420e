/*
 * Runs hostMarkdown over small pieces of mixed HTML and Markdown and compares the result sign by
 * sign. The table takes one habit of the converter per row, with small print kept. A second test
 * follows pictures through both colour schemes and the size callback. The last one watches how the
 * running time grows when marks are opened over and over but never closed.
 */
import { expect, test } from 'vitest';

import { growthOf } from '../../../tests/growth';

import { hostMarkdown } from './host-markdown';

const plain = (text: string, scheme: 'light' | 'dark' = 'light') => hostMarkdown(text, scheme, { smallPrint: true });

/**
 * What writeStars puts between stars and their neighbours where Markdown would misread them; it
 * can't be told from nothing by eye, so it has a name here.
 */
const HAIR = '\u200a';

// Each row is a name, the source and the Markdown expected. The first two belong together: without
// any "<" the text comes back untouched, blanks included, while a single "<" sends it through all
// steps, which trim the ends and fold runs of empty lines even if no tag is found. In "<b>Note:
// </b>text" the blank moves outside, as stars after a blank would not close.
test.each([
  ['leaves text without tags alone', '\n a > b \n\n\n\nc ', '\n a > b \n\n\n\nc '],
  ['only trims where nothing is a tag', ' a < b\n\n\n\nc <https://x.y> <me@x.y> ', 'a < b\n\nc <https://x.y> <me@x.y>'],
  ['turns words bold, but not in code', '<b>bold</b> `<b>code</b>` <b>`x` too</b>', '**bold** `<b>code</b>` **`x` too**'],
  ['leaves fenced code alone to its end', '<i>a</i>\n```html\n<b>x</b>\n\n\n\n<p>', '*a*\n```html\n<b>x</b>\n\n\n\n<p>'],
  ['leaves fences within longer fences', '<br>\n````md\n```\n<b>x</b>\n```\n<i>y</i>\n````', '````md\n```\n<b>x</b>\n```\n<i>y</i>\n````'],
  ['keeps blanks out of stars', '<b>Note: </b>text <b></b><i> </i>end', '**Note:** text  end'],
  ['keeps stars beside punctuation', '<strong><a href="https://x.y">go</a></strong>now', `**[go](https://x.y)**${HAIR}now`],
  ['parts strong words from leaning ones', '<b>a</b><i>b</i><b><strong>c</strong></b>', `**a**${HAIR}*b*${HAIR}**c**`],
  ['marks nested words to their end', '<strong>a <strong>b</strong> c</strong> <b>d', '**a b c** d'],
  ['parts its stars from written ones', '**a**<b>b</b>**c** *d <b>e</b>*', `**a**${HAIR}**b**${HAIR}**c** *d **e***`],
  ['takes no comparison for a tag', '<i>if</i> i<n is false, a<b and n>0', '*if* i<n is false, a<b and n>0'],
  ['ends stars with their paragraph', '<b>one<p>two</p></b>', '**one**\n\n**two**'],
  ['drops comments, also with code marks in them', 'a<!-- `x\n\n<b>` -->b', 'ab'],
  ['hides nothing behind an open comment', 'a <!-- b <b>c</b>', 'a  b **c**'],
  ['keeps a row of a table in one line', '| a | b |\n|--|--|\n| x<br>y | <p>`|` <sub>z</sub></p><ul><li>1</li><li>2</li></ul> |\n<p>end</p>',
    '| a | b |\n|--|--|\n| x<br>y |  `|` z  <br>- 1 <br>- 2   |\n\nend'],
  ['writes lists', '<ul>\n  <li>one</li><li><p>two</p></li>\n</ul>end', '- one\n- two\n\nend'],
  ['writes rows of tables', 'a<table>\n  <tr>\n    <td>\n  x\n </td>\n    <td>y</td>\n  </tr>\n <tr><td>z</td></tr></table>b', 'a\n\nx y   \nz   \n\nb'],
  ['shows folded details', '<details><summary><b>More</b> of <code>&lt;b&gt;</code></summary>\n    text</details>', '**More of `<b>`**\n\ntext'],
  ['puts headings on their lines', 'a<h3>\n  T <i>i</i></h3>b', 'a\n\n### T *i*\n\nb'],
  ['keeps the words after small print', 'a <sub>\n[x](https://x.y)\n</sub> b', 'a \n\n<sub>[x](https://x.y)</sub>\n\n b'],
  ['leaves marks around small print whole', '**<sub><sub>![P1](https://x.y/p)</sub></sub>  Title**', '**![P1](https://x.y/p)  Title**'],
  ['keeps the lines of a log', '<pre><code>a &lt; b\n  c\n</code></pre>', '```\na < b\n  c\n```'],
  ['follows web links only', '<a href="javascript:x">a</a> <a href="https://x.y"> </a> <a href=https://x.y/(1)>b</a>', 'a  [b](https://x.y/%281%29)'],
  ['leaves the words for pictures without an address', '<img src="./d.png" alt="diagram"><img src="./d.png">', 'diagram'],
])('%s', (_, text, expected) => {
  expect(plain(text)).toBe(expected);
});

test('a picture comes for the colour scheme, with the size that is asked for', () => {
  const text = `<picture>
    <source media="(prefers-color-scheme: dark)" srcset="https://x.y/dark.png 1x">
    <img alt="A -> [b]" src='https://x.y/light.png' width="20px" height=10>
  </picture><img src="https://x.y/c.png" width="50%">`;
  // The dark source wins and only the first word of its srcset is taken, without "1x". The ">" in
  // the quoted alt does not end the tag, and the square brackets go, as they could break the
  // Markdown around the alt.
  expect(plain(text, 'dark')).toBe('![A -> b](https://x.y/dark.png)![](https://x.y/c.png)');
  const sizes: unknown[] = [];
  hostMarkdown(text, 'light', { smallPrint: false, imageSize: (...size) => sizes.push(size) });
  // No source asks for light, so the address comes from the img. "20px" and "10" become numbers,
  // "50%" becomes undefined. Picture elements are reported before loose images, wherever they
  // stand in the text.
  expect(sizes).toEqual([['https://x.y/light.png', 20, 10], ['https://x.y/c.png', undefined, undefined]]);
});

// Each mark tempts a step to search to the end of the text again and again. What prevents it
// differs: replaceElements remembers that a closing tag is missing, quoted values are bounded in
// length, and an open comment loses all its "<!--" at once, not one per pass.
test.each(['<b>', '<!--', '<a href="', '<img alt="x ', '`<b>``', '<li> ', ' '.repeat(20), '<sub>'])(
  'long text of marks that are never closed (%s) takes no time',
  (mark) => {
    // The leading "<p>" matters for the row of blanks, which without any "<" would be returned
    // before a step had run. `repeat` drops fractions: a length of 1000 holds the twelve signs of
    // the img mark 83 times.
    expect(growthOf((length) => plain(`<p>${mark.repeat(length / mark.length)}`), 20_000)).toBeLessThan(1.5);
  },
);
