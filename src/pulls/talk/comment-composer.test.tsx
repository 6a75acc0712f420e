/*
 * Drives the comment field through its label and buttons, to check drafts, keys, limits and the
 * caret. The draft lives outside the component under PLACE, so it passes from one rendering to the
 * next, and would pass from one test to the next if it weren't ended after each. The answer of the
 * send mock decides whether the field is emptied.
 */
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';

import { endWords, wordsAt } from '@/app-state/begun-words';

import type { Actor } from '../records/actor';
import { CommentComposer } from './comment-composer';

const PLACE = { at: 'comment 42' };
afterEach(() => {
  cleanup();
  endWords(PLACE.at);
});

const field = () => screen.getByRole<HTMLTextAreaElement>('textbox', { name: 'Comment' });

function show(send: (text: string) => Promise<boolean>, people: Actor[] = []) {
  return render(<CommentComposer place={PLACE} label="Comment" people={people} busy={false} sending={false} send={send} />);
}

it('keeps its words until they are posted, also when it goes away meanwhile', async () => {
  // The first posting is refused, later ones go through.
  const send = vi.fn().mockResolvedValueOnce(false).mockResolvedValue(true);
  const { unmount } = show(send);
  fireEvent.change(field(), { target: { value: ' half a thought' } });
  unmount();

  // A second composer at the same place finds the draft of the first.
  show(send);
  expect(field().value).toBe(' half a thought');
  const button = screen.getByRole('button', { name: 'Send' });
  fireEvent.click(button);
  await waitFor(() => expect(send).toHaveBeenCalledWith(' half a thought'));
  expect(field().value).toBe(' half a thought');
  fireEvent.click(button);
  await waitFor(() => expect(field().value).toBe(''));
  expect(wordsAt(PLACE.at)).toBeUndefined();
});

it('takes the name that is offered with Enter, and posts with Ctrl and Enter', async () => {
  const send = vi.fn(async () => true);
  show(send, [{ login: 'ana' }]);
  // Elsewhere the key begins a new line.
  expect(fireEvent.keyDown(field(), { key: 'Enter' })).toBe(true);
  fireEvent.change(field(), { target: { value: 'Thanks @a' } });
  // fireEvent answers false when the default was prevented: here Enter took the name and made no
  // new line.
  expect(fireEvent.keyDown(field(), { key: 'Enter' })).toBe(false);
  expect(field().value).toBe('Thanks @ana ');
  fireEvent.keyDown(field(), { key: 'Enter', ctrlKey: true });
  await waitFor(() => expect(field().value).toBe(''));
  expect(send).toHaveBeenCalledExactlyOnceWith('Thanks @ana ');
});

it('sends no blanks and nothing that is too long', () => {
  show(vi.fn());
  const canSend = (text: string) => {
    fireEvent.change(field(), { target: { value: text } });
    return screen.getByRole('button', { name: 'Send' }).getAttribute('aria-disabled') !== 'true';
  };
  // The limit itself still passes, one character more doesn't.
  expect(['  ', 'x'.repeat(65_536), 'x'.repeat(65_537)].map(canSend)).toEqual([false, true, false]);
  expect(screen.getByText('Shorten this message to 65,536 characters.')).toBeTruthy();
});

it('formats and mentions where words came in that told of no caret', () => {
  show(vi.fn(), [{ login: 'ana' }]);
  fireEvent.click(screen.getByRole('button', { name: 'Expand editor' }));
  fireEvent.change(field(), { target: { value: 'hello ' } });
  // No selection event is fired, so the caret must be worked out from the old and new words. The
  // mention and the bold marks both go by it.
  fireEvent.change(field(), { target: { value: 'hello world @a' } });
  fireEvent.click(screen.getByRole('button', { name: /ana/ }));
  fireEvent.click(screen.getByRole('button', { name: 'Bold' }));
  // With nothing selected, Bold puts both pairs of asterisks at the caret behind the name.
  expect(field().value).toBe('hello world @ana ****');
});
