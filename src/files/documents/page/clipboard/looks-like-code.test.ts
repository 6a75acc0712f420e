/*
 * Holds looksLikeCode to two tables, texts it must take for code and texts it must leave as words.
 */
import { expect, it } from 'vitest';

import { looksLikeCode } from './looks-like-code';

// Settings pass on their indents: three of five lines are signed, 0.6, and indented text needs
// 0.3.
it.each([
  ['a script', 'function a() {\n  return 1;\n}'],
  ['a script with comments', '# Adds up\ntotal = 0\nfor price in prices:\n    total += price\nprint(total)'],
  ['data', '{\n  "name": "Korvu",\n  "parts": [\n    1\n  ]\n}'],
  ['markup', '<ul class="menu">\n  <li>Tea</li>\n</ul>'],
  ['settings', 'services:\n  web:\n    image: tea\n    ports:\n      - 80'],
  ['a style', '.a {\n  color: red;\n}'],
  ['commands', 'if [ -f "$FILE" ]; then\n  cat "$FILE"\nfi'],
])('knows %s', (_, text) => expect(looksLikeCode(text)).toBe(true));

// The letter has one signed line of five, the one ending in a semicolon: 0.2, below the 0.6 for
// text without indents.
it.each([
  ['a letter', 'Dear Anna,\n\nthank you for the tea, the cake, and the rest;\nit was lovely.\n\nYours,\nTom'],
  ['links', '- [one](https://a.b)\n- [two](https://c.d)'],
  ['facts', 'Name: Anna\nTelephone: 123\nTown: Berlin'],
  ['a poem', 'The tea is hot,\n  the cup is not,\nthe cake is what\n  I never got.'],
  ['Markdown with code', '## Before\n\n- **Sign**: on the door\n  - inner\n\n```js\nconst a = 1;\nb();\n```'],
  ['a recipe', '2 eggs\n100 g flour (white)\n1 spoon of sugar'],
])('leaves %s', (_, text) => expect(looksLikeCode(text)).toBe(false));
