/** The same numbers for the same seed, each below `count`. */
export function createRandom(seed: number) {
  // The state lives in the closure, so two generators made from one seed give the same row of
  // numbers and don't disturb each other.
  let state = seed;
  return (count: number) => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    // The unsigned shift comes before the remainder, or half of the values would be negative and
    // so would the results. With a count of 4 the results are 0 to 3.
    return ((mixed ^ (mixed >>> 14)) >>> 0) % count;
  };
}
export type Random = ReturnType<typeof createRandom>;

const SPANS = [
  ...['one two', 'a b_c 2*3*4', '$5 and $6', '3~5 ~5', 'List<String> <your-key>', 'שלום', '粗体。后', "it's “q”", 'https://a.b/c_d?e=f me@a.bc'],
  ...['**red fox**', '*big a1*', '_tea_', '__lamp__', '~~tea~~', '***red fox***', '**b *i* b**', '**粗体。**后', '`co*de`', '``a`b``'],
  ...['[**b** l](</a b> "T")', '![p](x.png)', '$x_1 * y$', '&amp; &lt;b&gt;', '\\*', '<kbd>K</kbd>', '[^1]', '[named][l]', '<https://x.y>'],
];
const BLOCKS = [
  ...['# One *two*', 'Title\n===', '---', '$$\na\n= b\n$$', '```js\nconst a = 1;\n\nb();\n```', '~~~\n```\n~~~', '    indented\n\n    code', '<!-- note -->'],
  ...['| a\\|b | `z` |\n|:-:|---|\n| 1<br>2 | *i* x |\n|  | 5 |', '- [ ] to do\n- [x] **done**', '> said *she*\n>\n> - twice', '3. three\n4. four'],
  ...['- one\n- two\n  - deep\n\n    more\n- three', '1) a\n\n   ```\n   code\n   ```\n\n2) b'],
];

export function makeText(random: Random): string {
  const one = (list: readonly string[]) => list[random(list.length)]!;
  // One separator is drawn for the whole paragraph, after its one to four spans. Another order of
  // draws would give other texts for the same seeds.
  const words = () => `W ${Array.from({ length: 1 + random(4) }, () => one(SPANS)).join(one([' ', ' ', ', ', '\n', '  \n']))}`;
  const blocks = Array.from({ length: 1 + random(4) }, () => (random(2) ? words() : one(BLOCKS)));
  // Only the last ending defines `l`, so `[named][l]` is a link in some texts and plain words in
  // others.
  return `${blocks.join('\n\n')}${one(['', '\n', '\n\n[l]: https://n.m "T"\n'])}`;
}
