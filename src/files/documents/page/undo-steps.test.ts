/*
 * Checks where undo stops by passing transactions through the function from createUndoSteps before
 * a state with the history plugin applies them.
 */
import { toggleMark } from 'prosemirror-commands';
import { history, undo } from 'prosemirror-history';
import { EditorState, TextSelection, type Transaction } from 'prosemirror-state';
import { expect, it } from 'vitest';

import { schema } from './schema';
import { createUndoSteps } from './undo-steps';

it('takes back a few words at a time, and a look by itself', () => {
  const inSteps = createUndoSteps();
  let state = EditorState.create({ schema, plugins: [history()] });
  const dispatch = (tr: Transaction) => (state = state.apply(inSteps(tr)));
  // A word counts once the space before it is typed, so the fifth space, before "six", opens a new
  // step.
  for (const letter of 'one two three four five six seven') dispatch(state.tr.insertText(letter));
  dispatch(state.tr.setSelection(TextSelection.create(state.doc, 1, 4)));
  toggleMark(schema.marks.strong!)(state, dispatch);
  const seen = [];
  // undo returns false once nothing is left, which ends the loop: three entries mean three steps.
  while (undo(state, dispatch)) seen.push([state.doc.textContent, state.doc.rangeHasMark(0, state.doc.content.size, schema.marks.strong!)]);
  expect(seen).toEqual([
    ['one two three four five six seven', false],
    ['one two three four five', false],
    ['', false],
  ]);
});

it('takes back both halves of a move at once', () => {
  const inSteps = createUndoSteps();
  let state = EditorState.create({ schema, plugins: [history()] });
  const dispatch = (tr: Transaction) => (state = state.apply(inSteps(tr)));
  dispatch(state.tr.insertText('one two'));
  const taken = state.tr.delete(1, 4);
  dispatch(taken);
  // The deletion left " two", which ends at position 5. The meta keeps this insertion in the
  // deletion's step, so one undo reverts both.
  dispatch(state.tr.insertText('one', 5).setMeta('appendedTransaction', taken));
  expect(state.doc.textContent).toBe(' twoone');
  undo(state, dispatch);
  expect(state.doc.textContent).toBe('one two');
});
