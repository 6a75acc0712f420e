import { expect, it } from 'vitest';

import { createStore } from '@/foundation/store';

import { createDraft } from './draft';

it('has the field’s caret moved once for a text that was not typed', () => {
  const draft = createDraft(createStore(''));
  draft.change('typed');
  expect(draft.takePlacing()).toBeNull();
  draft.replace('', 0);
  expect(draft.takePlacing()).toBe(0);
  expect(draft.takePlacing()).toBeNull();
});

it('knows no caret while a range is selected, not even after typing over it', () => {
  const draft = createDraft(createStore(''));
  draft.change('hello');
  draft.select({ start: 0, end: 5 });
  draft.change('a');
  expect(draft.get()).toEqual({ text: 'a', caret: null });
  draft.select({ start: 1, end: 1 });
  expect(draft.get().caret).toBe(1);
});

it('edits the newest text and puts the caret where the edit left the selection', () => {
  const draft = createDraft(createStore(''));
  draft.change('one two');
  draft.select({ start: 7, end: 7 });
  draft.edit((text) => text);
  expect(draft.takePlacing()).toBeNull();
  draft.edit((text) => {
    draft.selection = { start: 3, end: 3 };
    return text.slice(0, 3);
  });
  expect(draft.get()).toEqual({ text: 'one', caret: 3 });
  draft.edit(() => '');
  expect(draft.get()).toEqual({ text: '', caret: 0 });
});
