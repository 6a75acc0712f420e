/*
 * Plays a person who writes in a document while newer versions of its text come in. `open` keeps a
 * manuscript and an editor state without a view, and its methods replace that state one after the
 * other. `news` reads a newer text with the book of the former one and lays it over the state. The
 * tests place the caret, let news come, go on typing, and see from the written text where the
 * letters went.
 */
import { history, undo } from 'prosemirror-history';
import { liftListItem, splitListItem } from 'prosemirror-schema-list';
import { EditorState, TextSelection } from 'prosemirror-state';
import { expect, it } from 'vitest';

import { layOver } from './lay-over';
import { createManuscript } from './manuscript';
import { createRandom, makeText } from './random-text';
import { schema } from './schema';

/** A document that is written in, over which newer texts are laid. */
function open(text: string) {
  let manuscript = createManuscript(text);
  let state = EditorState.create({ doc: manuscript.first, plugins: [history()] });
  const at = (words: string) => {
    let place = -1;
    state.doc.descendants((node, start) => {
      // Only text nodes have `text`, so the words must stand in one run of the same look. Such a
      // node has no opening of its own, which is why no 1 is added to its start.
      const found = node.text?.indexOf(words) ?? -1;
      if (place < 0 && found >= 0) place = start + found + words.length;
    });
    return place;
  };
  return {
    state: () => state,
    put: (behind: string) => (state = state.apply(state.tr.setSelection(TextSelection.create(state.doc, at(behind))))),
    type: (letters: string) => (state = state.apply(state.tr.insertText(letters))),
    enter: () => (state = state.apply(state.tr.split(state.selection.from))),
    // The second command reads `state` afresh, after the first has replaced it, so it lifts the
    // item that the split has just made.
    leaveList: () => splitListItem(schema.nodes.list_item!)(state, (tr) => (state = state.apply(tr))) && liftListItem(schema.nodes.list_item!)(state, (tr) => (state = state.apply(tr))),
    // Gives false once nothing is left to take back, which ends the loop that calls it.
    undo: () => undo(state, (tr) => (state = state.apply(tr))),
    text: () => manuscript.write(state.doc),
    news(text: string) {
      manuscript = createManuscript(text, manuscript.book);
      // Kept out of the history, so that an undo takes back what was typed and not the news.
      state = state.apply(layOver(state.tr, manuscript.first, manuscript.book).setMeta('addToHistory', false));
      state.doc.check();
    },
  };
}

// In the case of "one " the caret stands behind a blank that the newer text lacks. Blanks behind
// the last word are left alone, so the sign comes out as "one !".
it.each([
  ['one two three', 'two', 'ONE two THREE', 'ONE two! THREE'],
  ['Ask the hall for one colour a table.', 'colour', 'Please ask the hall for the one colour a table, and twelve chairs.', 'Please ask the hall for the one colour! a table, and twelve chairs.'],
  ['a\n\nb\n\nc', 'b', '# New\n\nlong words\n\na\n\nb\n\nc changed', '# New\n\nlong words\n\na\n\nb!\n\nc changed'],
  ['- one\n- two\n- three', 'two', '- zero\n- one\n- *two*\n- four', '- zero\n- one\n- *two!*\n- four'],
  ['| a | b |\n| --- | --- |\n| 1 | 2 |', '1', '| a | b |\n| --- | --- |\n| 0 | 0 |\n| 1 | 3 |', '| a | b |\n| --- | --- |\n| 0 | 0 |\n| 1! | 3 |'],
  ['- one \n- two', 'one ', '- zero\n- one\n- two', '- zero\n- one !\n- two'],
  ['Title\n\nwords', 'Tit', '## Title\n\nwords', '## Tit!le\n\nwords'],
])('whoever writes in %j behind %j goes on there when %j comes', (text, behind, newer, then) => {
  const page = open(text);
  page.put(behind);
  page.news(newer);
  page.type('!');
  expect(page.text()).toBe(then);
});

it('leaves a paragraph that was just begun, and takes back only what the person has done', () => {
  const page = open('one\n\ntwo');
  page.put('one');
  page.type(' more');
  page.enter();
  // The newer text knows "one more" but not the empty paragraph below it, which has to survive for
  // "begun" to land there.
  page.news('zero\n\none more\n\ntwo, too');
  page.type('begun');
  expect(page.text()).toBe('zero\n\none more\n\nbegun\n\ntwo, too');
  while (page.undo());
  expect(page.text()).toBe('zero\n\none\n\ntwo, too');
});

it('keeps the place in a long document that has changed at both ends', () => {
  // With the blank lines these are 2,638 letters, fewer than the 3,000 of a first reading, so
  // `first` holds the whole text.
  const days = Array.from({ length: 550 }, (_, day) => `${day}`);
  const page = open(days.join('\n\n'));
  page.put('300');
  page.news(['New', ...days, 'End'].join('\n\n'));
  page.type('!');
  expect(page.text()).toContain('\n300!\n');
});

it('keeps the halves of a block apart, wherever they have come to stand', () => {
  const page = open('- one two\n\nthree');
  page.put('one');
  // Both halves now carry the same origin, one in the list and one below it.
  page.leaveList();
  page.news('# New\n\n- one\n\ntwo\n\nthree');
  page.put('two');
  page.type('!');
  expect(page.text()).toBe('# New\n\n- one\n\ntwo!\n\nthree');
});

it('comes to the newer text to the letter, whatever changes in it', () => {
  const broken: unknown[] = [];
  for (let seed = 1; seed <= 500; seed++) {
    const random = createRandom(seed);
    const blocks = (text: string) => text.split('\n\n');
    const [text, other] = [makeText(random), makeText(random)];
    // A block stays, goes, gets the other text's blocks behind it, has its first "one" changed, or
    // gives way to the other blocks.
    const mixed = blocks(text).flatMap((block) => [[block], [], [block, ...blocks(other)], [block.replace('one', 'ten')], blocks(other)][random(5)]!).join('\n\n');
    const page = open(text);
    page.news(mixed);
    // The order counts: the page is written once with the mixed text, and again after the first
    // text was laid over it.
    const [first, again] = [page.text(), (page.news(text), page.text())];
    if (first !== mixed || again !== text) broken.push({ seed, text, mixed, first, again });
  }
  expect(broken).toEqual([]);
});
