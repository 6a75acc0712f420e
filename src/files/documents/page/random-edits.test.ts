/*
 * Does random things to random documents and checks that reading the written text gives the same
 * words again. `edit` applies one to three steps to a document, picked from `COMMANDS` or typed
 * from `TYPED`, and `wordsOf` boils a document down to lines that can be compared. The draws in a
 * round come from one seeded source, so the seed in a report is enough to repeat it.
 */
import { baseKeymap } from 'prosemirror-commands';
import type { Node } from 'prosemirror-model';
import { splitListItem } from 'prosemirror-schema-list';
import { EditorState, TextSelection, type Command } from 'prosemirror-state';
import { addColumnAfter, addRowAfter, tableEditing } from 'prosemirror-tables';
import { expect, it } from 'vitest';

import { indent, insertRule, insertTable, outdent, setLink, toggleBlock, toggleList, toggleLook, toggleQuote, unsetLink } from './commands';
import { createManuscript } from './manuscript';
import { createRandom, makeText, type Random } from './random-text';
import { schema } from './schema';
import { nextCell, removeColumn, removeRow } from './table-commands';

const { nodes, marks } = schema;

/**
 * The list is split at its bars, so a bar itself is never typed. Blanks count: `#` and `# ` are
 * two entries.
 */
const TYPED = `Q|Qa b|*|**|_|#|# | |- |1. |<b>|\`|$|$$|[|](|> |~~|\\|&amp;|===|---|https://q.r|[a]: b|。|[ ] |!`.split('|');
const refuse = () => undefined;
const type = (random: Random): Command => {
  const letters = TYPED[random(TYPED.length)]!;
  // The letters are drawn when the command is made, not when it runs.
  return (state, dispatch) => (dispatch?.(state.tr.insertText(letters)), true);
};
/**
 * The new item gets no origin, so it doesn't pass for the one it was split from. Where no item can
 * be split, the plain Enter takes over.
 */
const enter: Command = (...args) => splitListItem(nodes.list_item!, { origin: null })(...args) || baseKeymap.Enter!(...args);
const breakLine: Command = (state, dispatch) => {
  if (state.selection.$from.parent.type.spec.code) return false;
  dispatch?.(state.tr.replaceSelectionWith(nodes.hard_break!.create()));
  return true;
};
const looks = [marks.strong!, marks.em!, marks.strike!, marks.code!].map((mark) => toggleLook(refuse, mark));
const kinds = [nodes.heading!, nodes.code_block!, nodes.math_block!].map((kind) => toggleBlock(refuse, kind));
const lists = [nodes.bullet_list!, nodes.ordered_list!].map((kind) => toggleList(refuse, kind));
const inTables = [addColumnAfter, addRowAfter, nextCell, removeColumn, removeRow];
/**
 * `looks` stands here twice, which gives its four commands 8 of the 29 chances.
 */
const COMMANDS: Command[] = [
  ...[enter, breakLine, baseKeymap.Backspace!, baseKeymap.Delete!, indent, outdent, ...looks, ...looks, ...kinds, ...lists, ...inTables],
  ...[toggleQuote(refuse), insertRule(refuse), insertTable(refuse), setLink({ href: 'https://q.r/(x) y', text: 'lnk' }), unsetLink],
];

function edit(first: Node, random: Random): Node {
  let state = EditorState.create({ doc: first, plugins: [tableEditing()] });
  for (let left = 1 + random(3); left > 0; left--) {
    const places: number[] = [];
    state.doc.descendants((node, at) => {
      // An empty block still gives one place, as the loop includes its end. Source blocks give
      // none, so the cursor is never set in them.
      if (node.isTextblock && node.type !== nodes.source_block) for (let place = 0; place <= node.content.size; place++) places.push(at + 1 + place);
    });
    const from = places[random(places.length)];
    if (from === undefined) break;
    // Half of the time this is a mere cursor, otherwise up to 8 places that end with the block at
    // the latest.
    const to = random(2) ? from : Math.min(state.doc.resolve(from).end(), from + random(9));
    state = state.apply(state.tr.setSelection(TextSelection.create(state.doc, from, to)));
    const command = random(3) ? COMMANDS[random(COMMANDS.length)]! : type(random);
    // A command that doesn't apply dispatches nothing, and the state stays as it was.
    command(state, (tr) => (state = state.apply(tr)));
  }
  return state.doc;
}

/** What each block says, which kind it is, and what is done. */
function wordsOf(doc: Node): string[] {
  const found: string[] = [];
  doc.descendants((node) => {
    if (typeof node.attrs.checked === 'boolean') found.push(`task: ${node.attrs.checked}`);
    if (!node.isTextblock) return true;
    // `push` gives the new length, which is never 0, so the negation is false and the walk doesn't
    // enter the block. Code is kept to the letter, while the words of other blocks have their
    // blanks evened out below.
    if (node.type === nodes.code_block && node.textContent.trim()) return !found.push(`code: ${node.textContent}`);
    const words = node.textBetween(0, node.content.size, '', ({ type: leaf }) => (leaf === nodes.image ? '(picture)' : ' '));
    if (words.trim()) found.push(`${node.type.name}: ${words.replace(/\s+/g, ' ').trim()}`);
    return false;
  });
  return found;
}

const notesOf = (doc: Node) => wordsOf(doc).filter((words) => words.startsWith('source_block')).join();

it('says the same after whatever was done to it, and keeps the source of what was not touched', () => {
  const broken: unknown[] = [];
  for (let seed = 1; seed <= 600; seed++) {
    const random = createRandom(seed);
    const text = makeText(random);
    const { first, write } = createManuscript(text);
    const doc = edit(first, random);
    // Without its definition a link is none any more.
    if (notesOf(doc) !== notesOf(first)) continue;

    const written = write(doc);
    const [page, again] = [wordsOf(doc), wordsOf(createManuscript(written).first)];
    const untouched: string[] = [];
    doc.forEach((block) => {
      const source = write(nodes.doc!.create(null, block)).trim();
      // `includes` compares by identity: a block that no step has touched is still the same node
      // as in `first`. Written alone, it gives the source that must turn up in the whole text.
      if (first.content.content.includes(block) && !/^ {4}/m.test(source)) untouched.push(source);
    });
    if (page.join('\n') !== again.join('\n') || !untouched.every((source) => written.includes(source))) broken.push({ seed, text, written, page, again });
  }
  expect(broken).toEqual([]);
});
