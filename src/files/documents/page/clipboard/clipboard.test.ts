/*
 * Runs the clipboard plugin in a real ProseMirror view and compares documents as text. A text with
 * cursor signs becomes an editor, an event with a DataTransfer is fired at its DOM, and the
 * document is written out again, for pastes with a sign where the cursor has ended up. Fixed cases
 * cover what comes in, what is refused and what is copied. The last two tests draw documents and
 * selections from seeds and check a rule instead of a result: cut and paste gives back the same
 * text, and pasting loses no letter.
 */
import { EditorState, TextSelection } from 'prosemirror-state';
import { isInTable, tableEditing } from 'prosemirror-tables';
import { EditorView } from 'prosemirror-view';
import { expect, it } from 'vitest';

import { createManuscript } from '../manuscript';
import { createRandom, makeText, type Random } from '../random-text';
import { NO_FILES } from '../refusals';
import { clipboard } from './clipboard';

/**
 * The pattern in open spells this sign out by itself, as do the cases below, so changing it here
 * alone would leave the signs standing in the documents as plain letters.
 */
const CURSOR = '‸';

/** A document in which a sign stands for the cursor, or two of them for what is selected. */
function open(text: string) {
  // The first document still holds the signs. The write that comes with it belongs to this one
  // manuscript, so each view is written out by its own; the one returned below reads the view's
  // document when it is called, and so sees later edits.
  const { first, write } = createManuscript(text);
  const refused: string[] = [];
  // ProseMirror asks plugins in their order. The clipboard has to come first, or the paste handler
  // of tableEditing would get to answer for cells before it.
  const plugins = [...clipboard((words) => refused.push(words)), tableEditing()];
  const view = new EditorView(null, { state: EditorState.create({ doc: first, plugins }) });
  const { tr } = view.state;
  const places: number[] = [];
  first.descendants(({ text: words = '' }, at) => {
    // Signs are deleted one after the other, and each deletion moves what follows by one. So the
    // number already found is taken off: in "One ‸a_b **two**‸ three" the signs lie at 5 and 13
    // and are noted as 5 and 12, which is where the second lies once the first is gone.
    for (const { index } of words.matchAll(/‸/g)) places.push(at + index - places.length);
  });
  for (const place of places) tr.delete(place, place + 1);
  // One sign gives the same place twice, and so a mere cursor; two give a selection from the first
  // to the last. Without a sign the selection stays where the new state has put it.
  if (places.length > 0) tr.setSelection(TextSelection.create(tr.doc, places[0]!, places.at(-1)));
  view.dispatch(tr);
  return { view, write: () => write(view.state.doc), refused };
}

type Copied = Partial<Record<'html' | 'plain', string>>;

/** Copies, cuts or pastes, and gives what lies on the clipboard then. */
function fire(view: EditorView, type: 'copy' | 'cut' | 'paste', { html = '', plain = '' }: Copied = {}, files: string[] = []) {
  // The same object goes in and is read afterwards. A copy or cut of something replaces what was
  // laid in here, while with an empty selection the handler declines and the given data comes
  // back, which is blank by default.
  const clipboardData = new DataTransfer();
  clipboardData.setData('text/html', html);
  clipboardData.setData('text/plain', plain);
  for (const file of files) clipboardData.items.add(new File(['...'], file, { type: 'image/png' }));
  // An event is dispatched synchronously, so the handlers have finished by the next line. The data
  // is hung on a plain event as a property, which is where the handlers look for it.
  view.dom.dispatchEvent(Object.assign(new Event(type, { bubbles: true, cancelable: true }), { clipboardData }));
  return { html: clipboardData.getData('text/html'), plain: clipboardData.getData('text/plain') };
}

function pasted(data: Copied, into = CURSOR): string {
  const { view, write } = open(into);
  fire(view, 'paste', data);
  // The sign goes in as if typed, so the expected text also tells where the cursor was left and
  // which marks it has there: in "***both‸***" it stands inside bold and italic.
  view.dispatch(view.state.tr.insertText(CURSOR));
  return write();
}

const TABLE = '| A | B |\n| --- | --- |\n| c‸ | d |\n| e | f |';
/**
 * Here a list is a row of paragraphs: the level stands in the mso-list style, and the bullet or
 * number is text marked Ignore. The expected result has "1. Inner" within the first point, no sign
 * left among the words, and nothing for the last paragraph, which holds only a blank.
 */
const WORD = `<p class=MsoNormal>To do</p>
<p class=MsoListParagraphCxSpFirst style='text-indent:-18.0pt;mso-list:l0 level1 lfo1'><![if !supportLists]><span style='font-family:Symbol'><span style='mso-list:Ignore'>·<span style='font:7.0pt "Times New Roman"'>&nbsp;&nbsp;&nbsp;&nbsp; </span></span></span><![endif]>First point</p>
<p class=MsoListParagraphCxSpMiddle style='mso-list:l0 level2 lfo1'><span style='mso-list:Ignore'>1.<span>&nbsp; </span></span>Inner</p>
<p class=MsoListParagraphCxSpLast style='mso-list:l0 level1 lfo1'><span style='mso-list:Ignore'>·<span>&nbsp; </span></span><b>Second</b> point</p>
<p class=MsoNormal><o:p>&nbsp;</o:p></p>`;

// Each row holds a name, what lies on the clipboard, the document before and the document after.
// Several rows only make sense in pairs. "- 5" among words stays text, while the two lines "- a"
// and "- b" at such a place become a list that splits the paragraph. Stars in plain text are read
// as markup, so "of *all* " arrives slanted, while stars in HTML are mere letters and are written
// as "\*note\*". Cells pasted into a cell go over c and d, whereas a list there turns into lines
// within the cell.
it.each<[string, Copied, string, string]>([
  ['two lines in a cell', { plain: 'one\ntwo' }, TABLE, '| A | B |\n| --- | --- |\n| cone<br>two‸ | d |\n| e | f |'],
  ['two paragraphs in a cell', { html: '<p>one</p><p>two</p>', plain: 'one\n\ntwo' }, TABLE, '| A | B |\n| --- | --- |\n| cone<br>two‸ | d |\n| e | f |'],
  ['a list in a cell', { plain: '- one\n- two' }, TABLE, '| A | B |\n| --- | --- |\n| cone<br>two‸ | d |\n| e | f |'],
  ['cells in a cell', { html: '<table><tr><td>1</td><td>2</td></tr></table>', plain: '1\t2' }, TABLE, '| A | B |\n| --- | --- |\n| 1 | 2‸ |\n| e | f |'],
  ['a table', { html: '<table><tr><td>1</td><td>2</td></tr><tr><td>3</td><td>4</td></tr></table>' }, 'Up‸\n\n# Down', 'Up\n\n| 1 | 2 |\n| --- | --- |\n| 3 | 4 |\n\n‸\n\n# Down'],
  ['a table between words', { html: '<table><tr><td>1</td><td>2</td></tr><tr><td>3</td><td>4</td></tr></table>' }, 'Up ‸down', 'Up \n\n| 1 | 2 |\n| --- | --- |\n| 3 | 4 |\n\n‸down'],
  ['a table in a blank paragraph', { html: '<table><tr><td>1</td><td>2</td></tr></table>' }, '‸\n\n# Down', '| 1 | 2 |\n| --- | --- |\n\n‸\n\n# Down'],
  ['blocks in cells', { html: '<table><tr><td><p>1</p><p>2</p></td><td><ul><li>a<li>b</ul></td></tr></table>' }, '‸', '| 1<br>2 | a<br>b |\n| --- | --- |\n\n‸'],
  ['one cell', { html: '<table><colgroup><col></colgroup><tr><td style="text-align: right">15</td></tr></table>', plain: '15\n' }, 'It costs ‸ euros.', 'It costs 15‸ euros.'],
  ['a reply', { plain: '## Before\n\nBring **nails**:\n\n- [ ] long\n- [x] short\n\n```js\nif (a) {\n  b();\n}\n```' }, '‸', '## Before\n\nBring **nails**:\n\n- [ ] long\n- [x] short\n\n```js\nif (a) {\n  b();\n}‸\n```'],
  ['code', { plain: 'def a():\n    return 1\n' }, 'See\n\n‸', 'See\n\n```\ndef a():\n    return 1‸\n```'],
  ['code of an editor', { html: `<meta charset='utf-8'><div style="font-family: 'Droid Sans Mono', monospace; white-space: pre;"><div><span style="color: #00f">npm</span> test</div><br><div>  cd tea</div></div>`, plain: 'npm test\n\n  cd tea' }, '‸', '```\nnpm test\n\n  cd tea‸\n```'],
  ['code of a reply', { html: '<div style="font: 13px / 21px monospace; white-space: pre-wrap"><span style="font-weight: 600">if</span> (a) {\n  b();\n}</div>' }, '‸', '```\nif (a) {\n  b();\n}‸\n```'],
  ['code among words', { html: '<p>Type <span style="font-family: monospace, monospace">glue</span>.</p>' }, '‸', 'Type `glue`.‸'],
  ['code of a page', { html: '<div class="highlight highlight-source-js"><pre><span>if (a) {</span><br>  b();<br>}</pre></div>' }, '‸', '```js\nif (a) {\n  b();\n}‸\n```'],
  ['a piece of a sentence', { plain: 'of *all* ' }, 'One ‸things', 'One of *all* ‸things'],
  ['a number with a sign', { plain: '- 5' }, 'Minus: ‸', 'Minus: - 5‸'],
  ['an address', { plain: 'https://a.b/c_d' }, 'See ‸', 'See https://a.b/c_d‸'],
  ['lines', { plain: 'Anna Smith\nTea Street 1' }, '‸', 'Anna Smith\n\nTea Street 1‸'],
  ['bold by weight', { html: '<b style="font-weight: normal"><p><span style="font-weight: 700">Bold</span> and <span style="font-weight: 600; font-style: italic">both</span></p></b>' }, '‸', '**Bold** and ***both‸***'],
  ['words that are struck out by a style', { html: '<p>a <span style="text-decoration: line-through solid red">b</span></p>' }, '‸', 'a ~~b‸~~'],
  ['bold by a sheet of styles', { html: '<style>td { font-weight: 400 } .xl1 { font-weight: 700 }</style><table><tr><td>A</td><td>B</td></tr><tr><td class=xl1>1</td><td>2</td></tr></table>' }, '‸', '| A | B |\n| --- | --- |\n| **1** | 2 |\n\n‸'],
  ['bold headings', { html: '<h2 style="font-weight: 600"><span style="font-weight: 600">Tea</span></h2><p>Hot</p>' }, '‸', '## Tea\n\nHot‸'],
  ['a word processor’s list', { html: WORD }, '‸', 'To do\n\n- First point\n  1. Inner\n- **Second** point‸'],
  ['tasks', { html: '<ul><li class="task-list-item"><input type="checkbox" checked disabled> done</li><li><input type="checkbox"> to do</li></ul>' }, '‸', '- [x] done\n- [ ] to do‸'],
  ['a list between words', { plain: '- a\n- b' }, 'Up ‸down', 'Up \n\n- a\n- b\n\n‸down'],
  ['a list in a list', { plain: '- a\n- b' }, '1. one‸\n2. two', '1. one\n2. a\n3. b‸\n4. two'],
  ['a list in an item', { plain: '- a\n- b' }, '- on‸e\n- two', '- on\n- a\n- b\n- ‸e\n- two'],
  ['chapters at the end of a list', { plain: '## A\n\nb' }, '- one\n  - two‸\n\nEnd', '- one\n  - two\n\n## A\n\nb‸\n\nEnd'],
  ['chapters in a last blank item', { plain: '## A\n\nb' }, '- one\n- ‸\n\nEnd', '- one\n\n## A\n\nb‸\n\nEnd'],
  ['items that begin with other than words', { html: '<ul><li><h3>One</h3><p>more</p></li><li><pre>two</pre></li></ul>' }, '‸', '- One\n\n  more\n- ```\n  two‸\n  ```'],
  ['a list that ends in a table', { html: '<ul><li>one<table><tr><td>1</td><td>2</td></tr></table></li></ul>' }, '‸\n\n# Down', '- one\n\n  | 1 | 2 |\n  | --- | --- |\n\n‸\n\n# Down'],
  ['lists right within lists', { html: '<ul><li aria-level="1"><p>a</p></li><ul><li aria-level="2"><p>b</p></li></ul><li><p>c</p></li></ul>' }, '‸', '- a\n  - b\n- c‸'],
  ['blank lines', { html: '<div>one</div><div><br></div><div>two<br></div><br class="Apple-interchange-newline">' }, '‸', 'one\n\ntwo‸'],
  ['links into another computer', { html: '<a href="file:///C:/a.doc">one</a> <a href="https://a.b">two</a>' }, '‸', 'one [two](https://a.b)‸'],
  ['lines with a slanted word', { plain: 'One *small* step\nand another\n- then' }, '‸', 'One *small* step\n\nand another\n\n- then‸'],
  ['a heading before words', { html: '<h2>Tea</h2>' }, '‸ is hot', 'Tea‸ is hot'],
  ['paragraphs of a team chat', { html: '<span>One</span><span data-stringify-type="paragraph-break"></span>two<br><br>three' }, '‸', 'One\n\ntwo\n\nthree‸'],
  ['tasks of a notes program', { html: '<ul><li>[ ] to do</li><li><span>☑ done</span></li></ul>' }, '‸', '- [ ] to do\n- [x] done‸'],
  ['raised and lowered digits', { html: '<p>10<sup>3</sup> m<sup style="vertical-align: baseline">2</sup> of H<sub>2</sub>O for 640<sup><a href="#1">1</a></sup><sup>[<i>2</i>]</sup></p>' }, '‸', '10³ m² of H₂O for 640[¹](#1)[*2*]‸'],
  ['digits that a style raises', { html: '<p>10<span style="font-size: 0.6em; vertical-align: super"><span style="font-weight: 700; vertical-align: super">3</span></span><span style="vertical-align: baseline"> m</span></p>' }, '‸', '10**³** m‸'],
  ['a sentence with one odd sign', { html: '<p>See *note* [a] & c_d (1) at https://a.b/c_d?x=1</p>' }, '‸', 'See \\*note\\* [a] & c_d (1) at https://a.b/c_d?x=1‸'],
  ['pages laid out in tables', { html: '<table><tr><td><table><tr><td><h1>News</h1><p>Tea</p></td></tr></table></td></tr></table>' }, '‸', '# News\n\nTea‸'],
])('%s', (_, data, into, expected) => {
  expect(pasted(data, into)).toBe(expected);
});

// The columns add file names to the clipboard and leave out the cursor in the result. In the code
// case "a" is selected and has to survive: inserting an empty text would have deleted it.
it.each<[string, Copied, string[], string, string]>([
  ['a picture by itself', {}, ['screen.png'], '', ''],
  ['a picture over code', {}, ['screen.png'], '```\n‸a‸b\n```', '```\nab\n```'],
  ['pictures of another program', { html: '<p>One <img src="file:///C:/a.png"><img src="data:image/png;base64,AAAA"></p>' }, [], '', 'One'],
])('%s is refused in words', (_, data, files, into, expected) => {
  const { view, write, refused } = open(into);
  fire(view, 'paste', data, files);
  // Trimmed, because a blank may be left at the edge, such as the one between "One" and its
  // pictures.
  expect(write().trim()).toBe(expected);
  // The whole list is compared, so a refusal is said exactly once, even for the two pictures of
  // the last case.
  expect(refused).toEqual([NO_FILES]);
});

// Markup appears only where the selection spans blocks. Part of a sentence loses its stars and a
// single item its dash, while a list keeps its boxes and numbers, even for an item cut short as in
// "1. in". Code keeps the blanks at the start of its lines.
it.each([
  ['a piece of a sentence', 'One ‸a_b **two**‸ three', 'a_b two'],
  ['an item', '- ‸one‸\n- two', 'one'],
  ['a list', '- [x] ‸one\n- [ ] two\n  1. in‸ner', '- [x] one\n- [ ] two\n  1. in'],
  ['a table and more', '‸See https://a.b:\n\n| A | B |\n| - | - |\n| 1 | 2 |\n\nEnd‸', 'See https://a.b:\n\n| A | B |\n| --- | --- |\n| 1 | 2 |\n\nEnd'],
  ['code', '```js\nif (a) {\n‸  b();\n  c();‸\n}\n```', '  b();\n  c();'],
])('%s is copied as text in its shape', (_, text, expected) => {
  const { view } = open(text);
  expect(fire(view, 'copy').plain).toBe(expected);
});

// ProseMirror's selection content includes the blocks around the words, so the heading, list or
// quote does travel with the copy. Pasting among other words must leave it behind.
it.each(['## ‸Tea‸ time', '- ‸Tea‸ time', '> ‸Tea‸ time'])('a word out of %j brings its block nowhere', (text) => {
  const copied = fire(open(text).view, 'copy');
  expect(pasted(copied, '‸ is hot')).toBe('Tea‸ is hot');
});

it('brings all that a document knows into another', () => {
  const text = '- [x] Press <kbd>K</kbd>[^1]\n- [ ] Take $a_b$\n\n```js title="a"\nb();\n```\n\n$$\nc\n$$\n\n<!-- d -->\n\nEnd';
  // The selection starts behind the box of the first task and ends in the last paragraph. Since it
  // spans several blocks, the list and the ticked box are expected to come along, unlike for a
  // single word.
  const [from, to] = [open(text.replace('Press', '‸Press').replace('End', 'End‸')), open('')];
  const { html } = fire(from.view, 'copy');
  fire(to.view, 'paste', { html });
  // Only the HTML was handed over, so everything, down to the title of the code and the comment,
  // has to be carried by it.
  expect(to.write()).toBe(text);
  // What another program has changed since counts.
  const later = open('');
  // Only the visible words are altered here. The content that the copy carries for its own use
  // must give way once it no longer agrees with them.
  fire(later.view, 'paste', { html: html.replace('End</p>', 'Over</p>') });
  expect(later.write()).toContain('Over');
});

/** Selects any piece of a document. */
function selectAny({ state, dispatch }: EditorView, random: Random, isPlace = false) {
  // Both places may lie between blocks and in either order; TextSelection.between moves them to
  // text nearby. With isPlace both ends are the same, which gives a cursor. The view binds
  // dispatch to itself, so it can be called on its own.
  const [from, to] = [random(state.doc.content.size), random(state.doc.content.size)];
  dispatch(state.tr.setSelection(TextSelection.between(state.doc.resolve(from), state.doc.resolve(isPlace ? from : to))));
}

// The paste follows where the cut has left the cursor, so putBack gets its chance before putIn.
// Rounds that fail are collected with their seed instead of ending the test, so one run shows them
// all.
it('gives back to the letter what was cut, wherever that was', () => {
  const broken: unknown[] = [];
  for (let seed = 1; seed <= 400; seed++) {
    const random = createRandom(seed);
    const text = makeText(random);
    const { view, write } = open(text);
    selectAny(view, random);
    const { html, plain } = fire(view, 'cut');
    const cut = write();
    fire(view, 'paste', { html, plain });
    // The comparison is with the drawn text itself, so it also relies on makeText giving only
    // texts that a manuscript writes back unchanged.
    if (write() !== text) broken.push({ seed, text, cut, now: write() });
  }
  expect(broken).toEqual([]);
});

it('loses no letter, whatever is put wherever', () => {
  // Sorts all letters without white space, so "tea" and "at" give "aaett". Order and blocks may
  // change, but a letter that is lost or doubled shows.
  const lettersOf = (...texts: string[]) => [...texts.join('').replace(/\s/g, '')].sort().join('');
  const broken: unknown[] = [];
  for (let seed = 1; seed <= 400; seed++) {
    const random = createRandom(seed);
    const [from, { view }] = [open(makeText(random)), open(makeText(random))];
    selectAny(from.view, random);
    // Only a cursor, as a selection would be replaced by the paste and its letters would be
    // missing from the sum.
    selectAny(view, random, true);
    // States are immutable, so this one still holds the document from before the paste when the
    // letters are counted below.
    const { state } = view;
    const { html, plain } = fire(from.view, 'copy');
    const isForeign = random(2) === 0;
    // Code takes the text as it is, and cells go over cells.
    if (state.selection.$from.parent.type.spec.code || (isInTable(state) && plain.startsWith('|'))) continue;
    // Renaming the attribute hides the copy's own content from the reader, so in about half of the
    // rounds the HTML is read as that of another program.
    fire(view, 'paste', { html: isForeign ? html.replace('data-korvu-content', 'title') : html, plain });
    const { content } = from.view.state.selection.content();
    const now = view.state.doc;
    // Throws when the document breaks its schema, which ends the test at once instead of adding to
    // the list.
    now.check();
    if (lettersOf(now.textContent) !== lettersOf(state.doc.textContent, content.textBetween(0, content.size))) broken.push({ seed, html, into: String(state.doc), now: String(now) });
  }
  expect(broken).toEqual([]);
});
