/*
 * Feeds two sources, one in tags and one indented, to the reader one character at a time and
 * checks that the drawn words only grow and carry no leftover markup. One reader serves all steps
 * of a source, while the scope and the typed names are built anew from the nodes of each step
 * before textTokens draws them.
 */
import { expect, it } from 'vitest';

import type { InlineNode } from '../inline-text';
import { createUiReader } from '../parse-ui';
import { buildScope, typedNames } from '../scope';
import type { UiNode } from '../ui-node';

import { textTokens } from './text-tokens';

const TAGS = `<slider name="n" value="2"/><input name="who" value="Ada"/>
<card title="A > b" if="{n > 1}">Costs **bold *and em* more** &rarr; ~~no~~ \`List<String>\` 2*3*4 and 3~5.<!-- note -->
  <text>For **{who}**: [a **site**](https://a.b/c_d?n={n}) ![pic](https://a.b/c.png) snake_case_word **粗体。**后</text>
  <list><li>Map<String, Int></li><li>Set KEY=<your-key> <b>now</b></li></list>
  <code>git clone <url></code></card>
1 < 2, {n * 2} times

- one
- *two*`;
const OUTLINE = `card title=A
  slider name=n value=2
  text One **two** <b>three</b>
  text
    Four {n + 1}

    Five & six
  list ordered
    item a
    item b <i>c</i> List<String>
  Buttons are great
Free words`;

const shown = (tokens: readonly InlineNode[]): string =>
  tokens
    .map((token) => {
      if (token.type === 'text' || token.type === 'code') return token.text;
      if (token.type === 'break') return '\n';
      return token.type === 'image' ? '[picture]' : shown(token.children);
    })
    .join('');

it.each([TAGS, OUTLINE])('takes back nothing that it has shown of a growing block, and shows no mark of it', (source) => {
  const read = createUiReader();
  let before = '';
  // Runs one step past the length: at source.length the text is whole but still live, and the last
  // step reads the same text as finished.
  for (let end = 0; end <= source.length + 1; end += 1) {
    const live = end <= source.length;
    const nodes = read(source.slice(0, end), !live);
    const block = { scope: buildScope(nodes, new Map()), live, typed: typedNames(nodes) };
    const draw = (list: readonly UiNode[]): string =>
      list
        .map((node, index) =>
          node.type === 'element' ? draw(node.children) : shown(textTokens(node, block, index === 0, index === list.length - 1)),
        )
        .join('');
    const now = draw(nodes).replace(/\s+/g, '');
    expect(now.slice(0, before.length)).toBe(before);
    // The two sources show "<" as plain text only before these words, or at the end of what has
    // come so far.
    expect(now).not.toMatch(/\*\*|`|\]\(|[{}]|&\w+;|<\/|<(?!String|your-key|url|2|$)/);
    before = now;
  }
  // With the slider at 2, {n * 2} shows 4 and {n + 1} shows 3.
  expect(before).toContain(source === TAGS ? 'KEY=<your-key>nowgitclone<url>1<2,4times-one-two' : 'Four3Five&six');
});
