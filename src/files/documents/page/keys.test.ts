/*
 * Presses keys, sends input events and runs commands in a mounted editor, and compares the
 * Markdown that is written back. `edit` reads a text into a manuscript, finds the cursor by a bar
 * in some of its words, and opens a view with the typing plugins, the history and table editing. A
 * pressed key goes out as a keydown first, and a letter becomes text only if nothing has prevented
 * that event. The open views gather in `views`, which is emptied after a test.
 */
import { history } from 'prosemirror-history';
import type { Node } from 'prosemirror-model';
import { EditorState, TextSelection, type Command } from 'prosemirror-state';
import { tableEditing } from 'prosemirror-tables';
import { EditorView } from 'prosemirror-view';
import { afterEach, expect, it } from 'vitest';

import { isMarked, setLink, toggleBlock, toggleLook, unsetLink } from './commands';
import { createManuscript } from './manuscript';
import { schema } from './schema';
import { removeRow } from './table-commands';
import { typing } from './typing';

const { marks, nodes } = schema;
const views: EditorView[] = [];
// `splice(0)` empties the list as it hands the views over, so that a later test doesn't destroy
// them a second time.
afterEach(() => views.splice(0).forEach((view) => view.destroy()));

/** The place of the "|" in some words of the page. */
function placeOf(doc: Node, words: string): number {
  // One bar has to be there: without it `after` is undefined, and the search is for words that end
  // in "undefined".
  const [before, after] = words.split('|') as [string, string];
  let place = -1;
  doc.descendants((node, at) => {
    const found = node.isTextblock ? node.textContent.indexOf(before + after) : -1;
    if (place < 0 && found >= 0) place = at + 1 + found + before.length;
  });
  if (place < 0) throw new Error(`The page doesn't say "${words}".`);
  return place;
}

/** Opens a text, with the cursor at a place of it or all between two places selected. */
function edit(text: string, from: string, to = from) {
  const { first: doc, write } = createManuscript(text);
  const selection = TextSelection.create(doc, placeOf(doc, from), placeOf(doc, to));
  const view = new EditorView(document.body, { state: EditorState.create({ doc, selection, plugins: [...typing(() => undefined), history(), tableEditing()] }) });
  views.push(view);
  const type = (letter: string) => {
    const { from: start, to: end } = view.state.selection;
    const insert = () => view.state.tr.insertText(letter, start, end);
    // As with real typing, the plugins get the letter first; only when none of them takes it does
    // it replace the selection.
    if (!view.someProp('handleTextInput', (handle) => handle(view, start, end, letter, insert))) view.dispatch(insert());
  };
  return {
    view,
    run: (command: Command) => command(view.state, view.dispatch, view),
    /** Keys by their names, and letters. */
    press(...keys: string[]) {
      for (const name of keys) {
        const key = name.replace('Shift-', '');
        // "Shift-Tab" loses its prefix and so differs from its name, which is what sets
        // `shiftKey`.
        const event = new KeyboardEvent('keydown', { key, shiftKey: key !== name, bubbles: true, cancelable: true });
        view.dom.dispatchEvent(event);
        // Names such as Tab or ArrowRight are longer than one sign, so they are never typed as
        // text.
        if (key.length === 1 && !event.defaultPrevented) type(key);
      }
    },
    written: () => write(view.state.doc),
  };
}

/**
 * The line below the head has no blanks, while a table whose head is written anew gets `| --- |
 * --- |`, so a lost source shows in the result.
 */
const TABLE = '| a | b |\n|---|---|\n| 1 | 2 |';

it.each([
  ['Backspace spares the table above', `${TABLE}\n\nbelow`, '|below', ['Backspace', 'X'], `${TABLE}\n\nXbelow`],
  ['Delete spares the table below', `above\n\n${TABLE}`, 'above|', ['Delete', 'X'], `aboveX\n\n${TABLE}`],
  ['Tab indents the line of code', '```\na\nbc\n```', 'b|c', ['Tab', 'X'], '```\na\n  bXc\n```'],
  ['Shift and Tab move it back', '```\n\ta\n   bc\n```', 'b|c', ['Shift-Tab'], '```\n\ta\n bc\n```'],
  ['Tab goes on to the next cell', TABLE, 'b|', ['Tab', 'X'], '| a | b |\n|---|---|\n| X | 2 |'],
  ['Tab begins a row behind the last cell', TABLE, '2|', ['Tab', 'X'], `${TABLE}\n| X |  |`],
  ['Tab indents an item', '- one\n- two', 'two|', ['Tab', 'Tab', 'X'], '- one\n  - twoX'],
  ['Backspace moves a nested item out', '- one\n  - two\n  - three', '|two', ['Backspace'], '- one\n- two\n  - three'],
  ['Enter begins the next task', '- [x] one', 'one|', ['Enter'], '- [x] one\n- [ ]'],
  ['Enter in an empty nested task moves it out', '- [ ] one\n  - [ ] two', 'two|', ['Enter', 'Enter'], '- [ ] one\n  - [ ] two\n- [ ]'],
  ['Enter behind three backticks is a part of them', 'x', 'x|', ['Enter', '`', '`', '`', 'Enter', 'a', 'Enter', 'b'], 'x\n\n```\na\nb\n```'],
  ['a language behind three backticks is that of the code', 'x', 'x|', ['Enter', '`', '`', '`', 'c', '+', '+', 'Enter', 'a'], 'x\n\n```c++\na\n```'],
  ['an arrow leaves code at the end of a line', 'a `code`', 'code|', ['b', 'ArrowRight', 'X'], 'a `codeb`X'],
  ['an address follows its text', 'to jon@a.bc now', 'jo|n', ['h'], 'to john@a.bc now'],
  ['an address follows what is typed behind it', '[a.bc](https://a.bc)', 'a.bc|', ['d', ',', 'e'], '[a.bcd](https://a.bcd),e'],
  ['other links lead where they did', '[jon](mailto:jon@a.bc)', 'jo|n', ['h'], '[john](mailto:jon@a.bc)'],
])('%s', (_, text, at, keys, expected) => {
  const { press, written } = edit(text, at);
  press(...keys);
  expect(written()).toBe(expected);
});

it('hears of keys from keyboards that only say what they do', () => {
  const { view, written } = edit('- [ ] one\n  - two\n  - three', '|two');
  for (const inputType of ['deleteContentBackward', 'insertParagraph']) {
    // This keydown names no key, so what the person wants can only be told from the `beforeinput`
    // behind it.
    view.dom.dispatchEvent(new KeyboardEvent('keydown', { key: 'Unidentified', keyCode: 229, bubbles: true }));
    const event = new InputEvent('beforeinput', { inputType, bubbles: true, cancelable: true });
    view.dom.dispatchEvent(event);
    expect(event.defaultPrevented).toBe(true);
  }
  // The first event moves "two" out of "one" and takes "three" along. The second splits it with
  // the cursor still in front of the word, which leaves an empty item above.
  expect(written()).toBe('- [ ] one\n-\n- two\n  - three');
});

it('takes back by its own steps when a menu or a gesture asks for that', () => {
  const { view, press, written } = edit('one', 'one|');
  press('!');
  // The order matters, as there is nothing to redo before the undo. Both events must be prevented,
  // or the browser would also change the page by itself.
  for (const [inputType, expected] of [['historyUndo', 'one'], ['historyRedo', 'one!']]) {
    const event = new InputEvent('beforeinput', { inputType, bubbles: true, cancelable: true });
    view.dom.dispatchEvent(event);
    expect([event.defaultPrevented, written()]).toEqual([true, expected]);
  }
});

it('leaves the words of a link when one types on', () => {
  // Both commands have to leave the cursor behind the words: if "the list" stayed selected, the
  // blank would replace it. As words are selected, the link keeps them and doesn't show its own
  // `text`.
  for (const [command, expected] of [
    [setLink({ href: 'https://a.b', text: 'a.b' }), 'see [the list](https://a.b) X'],
    [unsetLink, 'see the list X'],
  ] as const) {
    const { run, press, written } = edit('see the list', '|the list', 'the list|');
    run(command);
    press(' ', 'X');
    expect(written()).toBe(expected);
  }
});

it('makes all of a selection bold that was partly so, and then none', () => {
  const { view, run, written } = edit('one **two** three', '|one', 'three|');
  const bold = toggleLook(() => undefined, marks.strong!);
  // Partly bold doesn't count as bold, so the first run adds the mark to "one" and "three" rather
  // than taking it from "two".
  expect(isMarked(view.state, marks.strong!)).toBe(false);
  run(bold);
  expect(written()).toBe('**one two three**');
  expect(isMarked(view.state, marks.strong!)).toBe(true);
  run(bold);
  expect(written()).toBe('one two three');
});

it('makes one piece of code of several lines', () => {
  const { run, written } = edit('one  \ntwo\n\nthree\n\nfour', '|one', 'three|');
  run(toggleBlock(() => undefined, nodes.code_block!));
  // The hard break and the border between the two paragraphs both become a plain line end, and
  // "four" stays out because the selection ends before it.
  expect(written()).toBe('```\none\ntwo\nthree\n```\n\nfour');
});

it('deletes rows up to the last one, and keeps the cursor in the table', () => {
  const { run, press, written } = edit(`${TABLE}\n\nbelow`, 'a|');
  expect(run(removeRow)).toBe(true);
  // The first run took the head away and "1 | 2" became the head. As the last row it stays, and
  // the command says so with false. The X then lands in front of the 1.
  expect(run(removeRow)).toBe(false);
  press('X');
  expect(written()).toBe('| X1 | 2 |\n| --- | --- |\n\nbelow');
});
