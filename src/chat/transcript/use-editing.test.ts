import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';

import { useReturnedDrafts } from '@/composer/returned-drafts';
import { forgetUser } from '@/foundation/forget-user';
import { shutLocks } from '@/locked/thread-keys';

import { forgetDeletedEdits, returnEdit, rollBackWithEdits, useEditing, useEditsOfGone } from './use-editing';

let count = 0;

/** A message whose edits are answered by hand. */
function edit(sent: string) {
  const id = `m${(count += 1)}`;
  let answer!: (isSaved: boolean) => void;
  const save = () => new Promise<boolean>((resolve) => (answer = resolve));
  const { result, rerender, unmount } = renderHook(({ content }) => useEditing(id, content, save), {
    initialProps: { content: sent },
  });
  act(() => result.current.start());
  act(() => result.current.save('new words'));
  return {
    text: () => result.current.text,
    async refuseLater() {
      unmount();
      await act(async () => answer(false));
    },
    comeBack: () => renderHook(() => useEditing(id, sent, save)).result.current.text,
    start: () => act(() => result.current.start()),
    cancel: () => act(() => result.current.cancel()),
    answer: (isSaved: boolean, content: string) =>
      act(async () => {
        answer(isSaved);
        rerender({ content });
      }),
  };
}

test('the card closes at once, and words that could not be saved come back into it', async () => {
  const refused = edit('old words');
  expect(refused.text()).toBeNull();
  await refused.answer(false, 'old words');
  expect(refused.text()).toBe('new words');

  const saved = edit('old words');
  await saved.answer(true, 'new words');
  expect(saved.text()).toBeNull();
});

test('words that were refused while the thread was left are there when it is opened again', async () => {
  const message = edit('old words');
  await message.refuseLater();
  expect(message.comeBack()).toBe('new words');
});

test('words that are refused while others stand in the card wait until those are given up', async () => {
  const message = edit('old words');
  message.start();
  await message.answer(false, 'old words');
  expect(message.text()).toBe('old words');
  message.cancel();
  expect(message.text()).toBe('new words');
  message.cancel();
  expect(message.text()).toBeNull();
});

test('nothing of an edit outlives the lock of its thread', async () => {
  const answers: ((isSaved: boolean) => void)[] = [];
  const save = () => new Promise<boolean>((resolve) => answers.push(resolve));
  const open = (id: string) => renderHook(() => useEditing(id, 'old words', save, 'locked'));
  const [begun, refused, sent] = ['begun', 'refused', 'sent'].map(open);
  begun?.result.current.note('new words');
  for (const each of [refused, sent]) act(() => each?.result.current.save('new words'));
  for (const each of [begun, refused, sent]) each?.unmount();
  await act(async () => answers[0]?.(false));
  const taken = vi.fn();
  returnEdit('returned', { text: 'new words', threadId: 'locked', onTaken: taken });

  shutLocks(['locked']);
  await act(async () => answers[1]?.(false));
  for (const id of ['begun', 'refused', 'sent', 'returned']) expect(open(id).result.current.text).toBeNull();
  expect(taken).toHaveBeenCalledOnce();
});

test('an edit that an earlier run could not save counts as taken up once it stands in its card', () => {
  const taken = vi.fn();
  act(() => returnEdit('left', { text: 'new words', threadId: null, onTaken: taken }));
  expect(taken).not.toHaveBeenCalled();
  const { result } = renderHook(() => useEditing('left', 'old words', async () => true));
  expect(result.current.text).toBe('new words');
  expect(taken).toHaveBeenCalledOnce();
});

const asksFirst = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));

/** An edit that was begun in a message, whose thread has these others. */
function begin(threadId: string) {
  forgetUser();
  const open = () => renderHook(() => useEditing('m', 'old words', async () => true, threadId));
  const { result, unmount } = open();
  act(() => result.current.start());
  result.current.note('new words');
  unmount();
  const taken: string[] = [];
  const field = { take: ({ text }: { text: string }) => void taken.push(text), isFree: () => true, setAside: () => {} };
  const { rerender } = renderHook(({ rows }) => (useEditsOfGone(threadId, rows), useReturnedDrafts({ place: threadId, ...field })), {
    initialProps: { rows: [{ id: 'other' }, { id: 'm' }] },
  });
  const show = (...ids: string[]) => rerender({ rows: ids.map((id) => ({ id })) });
  return { show, taken, comeBack: () => open().result.current.text };
}

test('a browser asks about a begun edit until its thread is deleted', () => {
  const { show } = begin('its thread');
  const other = { id: 'other' };
  show('other', 'm', 'next');
  // A new thread may not be listed yet, a temporary one never is.
  forgetDeletedEdits([other], []);
  expect(asksFirst()).toBe(true);
  forgetDeletedEdits([other, { id: 'its thread' }], [other]);
  expect(asksFirst()).toBe(false);
});

test('what was written for a message that another device deletes goes on in the composer', () => {
  const { show, taken } = begin('rolled back elsewhere');
  show('other');
  expect(taken).toEqual(['new words']);

  // It had been sent, and is refused only now.
  act(() => returnEdit('m', { text: 'more words', threadId: 'rolled back elsewhere' }));
  expect(taken).toEqual(['new words', 'more words']);
  expect(asksFirst()).toBe(false);
});

test.each([
  ['goes with its message when the person rolls the thread back', true],
  ['is there again when that has failed', false],
])('an edit %s', async (_, isDone) => {
  const { show, taken, comeBack } = begin('rolled back here');
  const rollBack = async () => {
    show('other');
    if (!isDone) show('other', 'm');
    return isDone;
  };
  await act(() => rollBackWithEdits('rolled back here', rollBack, () => [{ id: 'other' }, ...(isDone ? [] : [{ id: 'm' }])]));
  expect(taken).toEqual([]);
  expect(comeBack()).toBe(isDone ? null : 'new words');
});
