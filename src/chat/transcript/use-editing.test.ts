import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';

import { begunWords, endWords, giveBack, removeWithWords, wordsAt, writeWords } from '@/app-state/begun-words';
import { lockJudge, type Lock } from '@/app-state/thread-lock';
import { forgetUser } from '@/foundation/forget-user';

import { editPlace, useEditing, useEditsOfGone } from './use-editing';

afterEach(() => act(() => [...begunWords.get().keys()].forEach(endWords)));

/** A message whose edits are answered by hand. */
function edit(sent: string, threadId: string | null = null) {
  const answers: ((isSaved: boolean) => void)[] = [];
  const save = () => new Promise<boolean>((resolve) => answers.push(resolve));
  const open = () => renderHook(() => useEditing('m', sent, save, threadId));
  const { result, unmount } = open();
  act(() => result.current.start());
  return {
    editing: () => result.current,
    save: () => act(() => result.current.save('new words')),
    answer: (isSaved: boolean) => act(async () => answers.shift()?.(isSaved)),
    leave: unmount,
    comeBack: () => open().result.current,
  };
}

test('the card closes at once, and words that could not be saved come back into it', async () => {
  const message = edit('old words');
  message.save();
  expect(message.editing().text).toBeNull();
  await message.answer(false);
  expect(message.editing().text).toBe('new words');
  message.save();
  await message.answer(true);
  expect(message.editing().text).toBeNull();
});

test('words that were refused while the thread was left are there when it is opened again', async () => {
  const message = edit('old words');
  message.save();
  message.leave();
  await message.answer(false);
  expect(message.comeBack()).toMatchObject({ text: 'new words', isResumed: true });
});

test('refused words take the place of an untouched text, and join one that was changed since', async () => {
  const message = edit('old words');
  message.save();
  act(() => message.editing().start());
  const { card } = message.editing();
  await message.answer(false);
  expect(message.editing().text).toBe('new words');
  expect(message.editing().card).not.toBe(card);
  message.save();
  act(() => message.editing().start());
  act(() => message.editing().note('newer words'));
  await message.answer(false);
  expect(message.editing().text).toBe('new words\nnewer words');
});

test('an untouched card closes with its thread, a changed one does not', () => {
  const message = edit('old words');
  message.leave();
  expect(message.comeBack().text).toBeNull();
  const other = edit('old words');
  act(() => other.editing().note('old words, changed'));
  other.leave();
  expect(other.comeBack().text).toBe('old words, changed');
});

test('edits of a locked thread wait behind its lock', async () => {
  const lock = (state: Lock) => act(() => lockJudge.set(() => () => state));
  lock('open');
  const message = edit('old words', 'locked');
  message.save();
  lock('shut');
  await message.answer(false);
  expect(message.editing().text).toBeNull();
  lock('open');
  expect(message.editing().text).toBe('new words');
});

test('no edit of who has left comes back to the next person', async () => {
  const message = edit('old words');
  message.save();
  act(() => forgetUser());
  await message.answer(false);
  expect(begunWords.get().size).toBe(0);
});

/** An edit that was begun in a message, whose thread has these others. */
function begin(threadId: string) {
  writeWords(editPlace('m', threadId), { text: 'new words', over: 'old words' });
  const { rerender } = renderHook(({ rows }) => useEditsOfGone(threadId, rows), {
    initialProps: { rows: [{ id: 'other' }, { id: 'm' }] },
  });
  return (...ids: string[]) => rerender({ rows: ids.map((id) => ({ id })) });
}

test('what was written for a message that another device deletes goes on in the composer', () => {
  const show = begin('t');
  show('other', 'm', 'next');
  expect(wordsAt('message t')).toBeUndefined();
  show('other');
  expect(wordsAt('message t')?.text).toBe('new words');
  // It had been sent, and is refused only now.
  act(() => giveBack(editPlace('m', 't'), { text: 'more words' }));
  expect(wordsAt('message t')?.text).toBe('more words\nnew words');
});

test.each([
  ['goes with its message when the person rolls the thread back', true],
  ['is there again when that has failed', false],
])('an edit %s', async (_, isDone) => {
  const show = begin('t');
  const rollBack = async () => {
    show('other');
    if (isDone) return;
    show('other', 'm');
    throw new Error('Not now.');
  };
  await act(() => removeWithWords(['m', 'next'], rollBack).catch(() => {}));
  expect(wordsAt('message t')).toBeUndefined();
  expect(wordsAt('edit m')?.text).toBe(isDone ? undefined : 'new words');
});
