import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it } from 'vitest';

import { ALONG, begunWords, endWords, giveBack, placeOf, wordsAt } from '@/app-state/begun-words';
import { lockJudge, type Lock } from '@/app-state/thread-lock';

import { endWordsOfDeleted, textOf, useReturned, writeIn, type WrittenFor } from './chat-words';

const judge = (lock: Lock) => act(() => lockJudge.set(() => () => lock));

beforeEach(() => judge('plain'));
afterEach(() => act(() => [...begunWords.get().keys()].forEach(endWords)));

const NEW: WrittenFor = { threadId: null, chatKey: 'new:1', projectId: null, temporary: false };
const [T, U] = ['t', 'u'].map((threadId) => ({ ...NEW, threadId, chatKey: threadId })) as [WrittenFor, WrittenFor];

const comesBack = (chat: WrittenFor, text: string, more?: object) => act(() => giveBack(placeOf(chat), { text, ...(more && { more: { ...more } }) }));

/** Gives what shows the words of another chat. */
function open(first: WrittenFor) {
  const { rerender } = renderHook((chat: WrittenFor) => useReturned(chat, () => {}), { initialProps: first });
  return (chat: WrittenFor) => {
    rerender(chat);
    return textOf(chat);
  };
}

it('keeps words with the chat that they came back to only until the field is empty', () => {
  comesBack(U, 'For u');
  const go = open(U);
  expect(textOf(U)).toBe('For u');
  act(() => writeIn(U, { text: '' }));
  act(() => writeIn(T, { text: 'Written later' }));
  comesBack(T, 'For t');
  expect(go(T)).toBe('For t\nWritten later');
  expect(wordsAt(placeOf(U).at)).toBeUndefined();
});

it('leaves a message that was to begin a chat in a project there', () => {
  comesBack(NEW, 'First', { projectId: 'p' });
  comesBack(T, 'For t');
  const go = open(NEW);
  expect(go(T)).toBe('For t');
  expect(wordsAt(placeOf(NEW).at)).toMatchObject({ text: 'First', more: { projectId: 'p' } });
});

it('keeps two messages together that come back to one new chat', () => {
  comesBack(NEW, 'First');
  const go = open(NEW);
  go(T);
  comesBack(NEW, 'Second');
  expect(go(NEW)).toBe('Second\nFirst');
  expect([...begunWords.get().keys()]).toEqual([ALONG]);
});

it('gives a temporary chat its words back, which no list says is plain', () => {
  judge('unknown');
  const temporary = { ...T, temporary: true };
  open(temporary);
  comesBack(temporary, 'An answer');
  expect(textOf(temporary)).toBe('An answer');
});

it('keeps what was written in a thread that was deleted for a new chat, unless it was behind a lock', () => {
  const threads = ['t', 'u', 'locked'].map((id) => ({ id, title: '', createdAt: 1, updatedAt: 1, locked: id === 'locked' }));
  comesBack(U, 'For u');
  open(U);
  for (const threadId of ['t', 'locked']) comesBack({ ...T, threadId }, `For ${threadId}`);
  act(() => giveBack({ at: 'edit m', threadId: 't' }, { text: 'An edit' }));
  // The list has told of it everywhere else.
  judge('unknown');
  act(() => endWordsOfDeleted(threads, []));
  judge('plain');
  const left = [...begunWords.get().values()];
  expect(left.map(({ text }) => text)).toEqual(['For u', 'For t', 'An edit']);
  for (const { at, home } of left) expect(home?.at ?? at).toMatch(/^message new:/);
});
