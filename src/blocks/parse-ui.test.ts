/*
 * Checks how a block's source becomes a tree, in the tag form and in the outline form. Three
 * tables compare short trees for sources that are complete, still growing, or cut off. The tests
 * after them check rules on many inputs: a reader fed step by step must agree with parseUi on the
 * same source, closed elements must keep their source, and reading time must not run away on
 * repeated openings.
 */
import { array, assert, boolean, constantFrom, property } from 'fast-check';
import { expect, it, test } from 'vitest';

import { growthOf } from '../../tests/growth';

import { plainInline } from './inline-text';
import { createUiReader, parseUi } from './parse-ui';
import type { UiNode } from './ui-node';

/** A tree in short: tag#id[attributes](children), open elements with "…", texts in quotes. */
const short = (nodes: readonly UiNode[]): string =>
  nodes
    .map((node) => {
      // The tilde shows the tail flag, which the tables expect on text at the end of a source that
      // has not come to its own end.
      if (node.type === 'text') return JSON.stringify(node.text) + (node.tail ? '~' : '');
      const attrs = [...node.attrs].map(([name, value]) => `${name}=${value}`).join(' ');
      return `${node.tag}#${node.id}${attrs && `[${attrs}]`}${node.closed ? '' : '…'}(${short(node.children)})`;
    })
    .join(' ');

// With a complete source nothing is held back: open elements are closed, and a beginning such as
// "<ca" turns into words. In the outline form names count only in small letters, so "Card b" is
// words.
test.each([
  ['', ''],
  ['<text>a <b>wo', 'text#0(' + '"a " b#0.0("wo"))'],
  ['<text>1 < 2</text>', 'text#0("1 < 2")'],
  ['<card/><ca', 'card#0() "<ca"'],
  ['<card></', 'card#0("</")'],
  ['<x if={a > 1}>y</x>', 'x#0[if={a > 1}]("y")'],
  ['<list><item>a<item>b</list>', 'list#0(item#0.0("a") item#0.1("b"))'],
  ['<tr><td>1<th>2<tr></tr>', 'tr#0(td#0.0("1") th#0.1("2" tr#0.1.0()))'],
  // Words in angle brackets are no tags.
  ['<text>Map<String, Int> of <b>x</b></text>', 'text#0("Map<String, Int> of " b#0.0.0("x"))'],
  ['a<b and c>d', '"a<b and c>d"'],
  ['Set <your-key> as <name>', '"Set <your-key> as <name>"'],
  ['<code><div>a</div> <b>c</b></code>', 'code#0("<div>a</div> " b#0.0("c"))'],
  ['a List<T> b<text>c</text>', '"a List<T> b" text#1("c")'],
  ['<widget><text>a</text>', 'widget#0(text#0.0("a"))'],
  ['text Map<String, List<Int>>', 'text#0("\\nMap<String, List<Int>>")'],
  ['</card></br>a<br>', '"a" br#0()'],
  ['<H1 Size=sm>T</h1>', 'heading#0[size=sm]("T")'],
  ['<a/>b<!-- c --> d<!-- e', 'a#0() "b d"'],
  [`<x a="it's" b='"' c d=5/>`, `x#0[a=it's b=" c= d=5/]()`],
  ['&AMP;&#65;&#x41;&#10;&lt;&nope;&#xd800;', '"&AA&#10;<&nope;\ufffd"'],
  ['<constructor __proto__=1>&constructor;</constructor>', 'constructor#0[__proto__=1]("&constructor;")'],
  // The outline form.
  [
    'card\n  text Pay <b>now</b>, please\n  slider name=p max=5\nAfter',
    'card#0(text#0.0("\\nPay " b#0.0.l0w0("now") ", please") slider#0.1[name=p max=5]()) "\\nAfter"',
  ],
  ['button Send\nbutton send Go', 'button#0("\\nSend") button#1[send=]("\\nGo")'],
  ['text\n  Total\n  <b>12 <i>x</i></b>\n\n  left', 'text#0("\\nTotal\\n" b#0.l1w0("12 " i#0.l1w0w1("x")) "\\n\\nleft")'],
  ['card\n\ttext a\n  Card b\nstrong c', 'card#0(text#0.0("\\na") "\\nCard b") "\\nstrong c"'],
  ['heading Hi\ncard and words', 'heading#0("\\nHi") "\\ncard and words"'],
])('reads %j', (source, tree) => {
  expect(short(parseUi(source, true))).toBe(tree);
});

// While more may come, whatever could still turn into a tag, an entity or an element line is left
// out. "R&a" shows only "R", but "R&j" is shown whole; "t" waits as a possible element name, while
// "Title" cannot be one.
test.each([
  ['<text>a <b>wo', 'text#0…("a " b#0.0…("wo"~))'],
  ['<card></card><ca', 'card#0()'],
  ['a<', '"a"~'],
  ['a</', '"a"~'],
  ['a<!-', '"a"~'],
  ['R&a', '"R"~'],
  ['R&j', '"R&j"~'],
  ['<text>List<Str', 'text#0…("List"~)'],
  ['<text>List<String> or <widget>wo', 'text#0…("List<String> or wo"~)'],
  ['t', ''],
  ['slider max=', ''],
  ['Title', '"Title"~'],
  ['card\n  te', 'card#0…()'],
  ['card\n  Te <b>x</b', 'card#0…("\\nTe " b#0.l0w0…("x"~))'],
])('holds back what %j has not finished', (source, tree) => {
  expect(short(parseUi(source))).toBe(tree);
});

// The third argument says that the source was cut off. Elements are closed as in a complete
// source, but half a tag is dropped instead of shown as words: '<card/><slider name="p' leaves
// only the card.
test.each([
  ['<text>a <b>wo', 'text#0("a " b#0.0("wo"~))'],
  ['<card/><slider name="p', 'card#0()'],
  ['choice name=a options="Any', ''],
  ['card\n  slider name=p\n  choice options="A', 'card#0(slider#0.0[name=p]())'],
  ['card\n  button Send <b', 'card#0(button#0.0("\\nSend "~))'],
])('closes what %j has begun when no more comes, and leaves half a tag out', (source, tree) => {
  expect(short(parseUi(source, true, true))).toBe(tree);
});

const textsOf = (nodes: readonly UiNode[]): string =>
  nodes.map((node) => (node.type === 'text' ? node.text : textsOf(node.children))).join('');

// The bracket does close here, but only after 4000 letters. The whole source must then come back
// as text, character for character.
it('takes a tag that never ends for words', () => {
  const source = `<b ${'x'.repeat(4000)}> c`;
  expect(textsOf(parseUi(source, true))).toBe(source);
});

/**
 * Holds what is easily misread when cut at any point: a ">" inside a quoted attribute, a bare "<"
 * between numbers, entities, a comment, and list items without end tags.
 */
const LONG = `<h1>Trip to **Rome**</h1>
<card title="A > b" if="{days > 1 && x < 3}">Costs &rarr; &copy; more <b>now</b><!-- note -->.
  <row><stat label=Days value={days}/><slider name=days min=1 max=9 value="3"/></row>
  <list ordered><li>One<li>Two *and **a* half**</list>
  <table>| a | b |
  | 1 < 2 | 3 |</table></card>
See [the map](https://example.com/a_b) and \`code\`.`;
/**
 * The same for the outline form, with blank lines between elements, a bare "&", and tags within
 * lines of words.
 */
const OUTLINE = `card title="Trip"
  heading Rome & back
  Costs **a lot** of <b>money</b>, and more
  than that.

  row
    stat label=Days value={days}
    slider name=days max=9

  list ordered
    item One
    item Two <i>halves</i>
Done.`;

it.each([LONG, OUTLINE])('draws every beginning without raw marks, and closed elements stay as they are', (source) => {
  const read = createUiReader();
  const closed = new Map<string, string>();
  const visit = (node: UiNode) => {
    if (node.type === 'text') return;
    node.children.forEach(visit);
    // Open elements may still change. Ids with an "l" belong to elements inside the words of an
    // outline and are left out of this check.
    if (!node.closed || node.id.includes('l')) return;
    // The first time an element is seen closed it is compared with itself; from then on its source
    // must equal the one kept.
    expect(closed.get(node.id) ?? node.source).toBe(node.source);
    closed.set(node.id, node.source!);
  };
  // Runs from the empty source to the whole one, so each character is once the last to have
  // arrived.
  for (let end = 0; end <= source.length; end += 1) {
    const nodes = read(source.slice(0, end), false);
    // Reading on gives the same as reading anew.
    expect(nodes).toEqual(parseUi(source.slice(0, end)));
    // "1 <" is taken out first, as it is real text in the sample table. After that no "<" may
    // show, and "&" only with a space after it, so one at the very end must be held back.
    expect(textsOf(nodes).replace(/1 </g, '')).not.toMatch(/<|&(?! )/);
    nodes.forEach(visit);
  }
  expect(read(source, true)).toEqual(parseUi(source, true));
});

it('reads any text to its end, and keeps closed elements', () => {
  const piece = constantFrom('<card>', '</card>', '<b>', '</b>', '<td>', '<', '"', "'", '{', '}', '<!--', '-->', ' a="', '/>', '\n', '  ', 'text ', 'x', '&lt', ';');
  assert(
    property(array(piece, { maxLength: 30 }), boolean(), (pieces, complete) => {
      // One reader gets up to 30 pieces one after another, in any order and mostly unbalanced. Its
      // last answer must equal a fresh reading, so nothing it keeps between calls may show in the
      // result.
      const read = createUiReader();
      let source = '';
      for (const each of pieces) read((source += each), false);
      expect(read(source, complete)).toEqual(parseUi(source, complete));
    }),
  );
});

// Each piece opens something that its repeats never finish. A reader that searched on to the end
// for every one of them would take time that grows with the square of the size. Both complete and
// growing sources are measured, since their endings are treated differently.
test.each(['<card>', '<a "', '[', '*a ', '*', '<b>*_~~', '[](', '&', ' ', '{', '`a', '<!--'])('reads hostile sources in time: %s', (each) => {
  const read = (size: number) => [true, false].forEach((complete) => plainInline(textsOf(parseUi(each.repeat(size), complete))));
  expect(growthOf(read, 5000)).toBeLessThan(1.5);
});
