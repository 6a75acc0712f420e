import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';

import { forgetUser } from '@/foundation/forget-user';
import { shutLocks } from '@/locked/thread-keys';

import { forgetDeletedEdits, forgetEditsOfGone, returnEdit, useEditing } from './use-editing';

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

test('a browser asks about a begun edit until its message or its thread is deleted', () => {
  forgetUser();
  const asksFirst = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  const { result, unmount } = renderHook(() => useEditing('m', 'old words', async () => true, 'its thread'));
  act(() => result.current.start());
  const other = { id: 'other' };
  result.current.note('new words');
  forgetEditsOfGone('its thread', [other]);
  expect(asksFirst()).toBe(false);

  result.current.note('new words');
  unmount();
  forgetEditsOfGone('its thread', [other, { id: 'm' }]);
  // A new thread may not be listed yet, a temporary one never is.
  forgetDeletedEdits([other], []);
  expect(asksFirst()).toBe(true);
  forgetDeletedEdits([other, { id: 'its thread' }], [other]);
  expect(asksFirst()).toBe(false);
});
