import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { forgetUser, noteDataOwner } from '@/foundation/forget-user';
import { lastingFiles } from '@/platform/files';

import { begunWords, dropWords, endWords, giveBack, hasBegun, moveWords, takeUpWords, useWords, wordsAt, writeWords } from './begun-words';
import { lockJudge, type Lock } from './thread-lock';

/** What another tab holds. */
const { elsewhere } = vi.hoisted(() => ({ elsewhere: new Set<string>() }));
vi.mock('@/platform/claims', () => ({
  claim: async () => () => {},
  claimNow: async (name: string) => (elsewhere.has(name) ? null : () => {}),
}));

const lock = (locks: Record<string, Lock>) => act(() => lockJudge.set(() => (threadId: string) => locks[threadId] ?? 'unknown'));
const asksFirst = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
const onDisk = () => lastingFiles.list('begun-v1/ana').map((name) => lastingFiles.read(`begun-v1/ana/${name}`) ?? '').join();
/** The session ends by itself, as it does when the app is closed. */
const end = () => act(() => forgetUser());
const comeBack = async (owner = 'ana') => {
  noteDataOwner(owner);
  await act(async () => takeUpWords(owner));
};

beforeEach(() => {
  noteDataOwner('ana');
  lock({ plain: 'plain', secret: 'open' });
});
afterEach(() => {
  elsewhere.clear();
  dropWords('ana');
  end();
});

it('has everything again after a session that ended by itself, for its person alone', async () => {
  const sent = { id: 'f', name: 'cat.png', size: 1, type: 'image/png', storageId: 's' };
  const home = { at: 'comment 2' };
  writeWords({ at: 'comment 1', home }, { text: 'half', over: 'old', files: [{ sent, face: 'data:,' }, {}], more: { step: 2 } });
  end();
  expect(wordsAt('comment 1')).toBeUndefined();
  await comeBack('ben');
  expect(begunWords.get().size).toBe(0);
  end();
  const { result } = renderHook(() => useWords('comment 1'));
  await comeBack();
  expect(result.current).toMatchObject({ home, text: 'half', over: 'old', files: [{ sent, face: 'data:,' }], more: { step: 2 } });
  act(() => endWords('comment 1'));
  end();
  await comeBack();
  expect(result.current).toBeUndefined();
});

it('asks before closing only for what is nowhere else', () => {
  writeWords({ at: 'comment 1' }, { text: 'half' });
  expect(asksFirst()).toBe(false);
  writeWords({ at: 'message', passing: true }, { text: 'half' });
  expect(asksFirst()).toBe(true);
  endWords('message');
  writeWords({ at: 'message' }, { text: '', files: [{}] });
  expect(asksFirst()).toBe(true);
});

it('writes nothing of a locked thread down, and shows it only while the lock is open', async () => {
  writeWords({ at: 'edit 1', threadId: 'secret' }, { text: 'my secret' });
  writeWords({ at: 'edit 2', threadId: 'plain' }, { text: 'no secret' });
  expect(asksFirst()).toBe(true);
  expect(onDisk()).toContain('no secret');
  // Another device locks it.
  lock({ plain: 'shut', secret: 'shut' });
  expect([wordsAt('edit 1'), wordsAt('edit 2')]).toEqual([undefined, undefined]);
  asksFirst();
  expect(onDisk()).toBe('');
  lock({ plain: 'open', secret: 'open' });
  expect([wordsAt('edit 1')?.text, wordsAt('edit 2')?.text]).toEqual(['my secret', 'no secret']);
});

it('leaves alone what another tab works on, and what would meet words that are being written', async () => {
  writeWords({ at: 'message' }, { text: 'of another tab' });
  const { id } = wordsAt('message')!;
  end();
  elsewhere.add(id);
  await comeBack();
  expect(wordsAt('message')).toBeUndefined();
  // Who signs out here would lose them there.
  expect(hasBegun()).toBe(true);
  // That tab has closed, and here somebody writes by now.
  elsewhere.clear();
  writeWords({ at: 'message' }, { text: 'of this one' });
  await comeBack();
  expect(wordsAt('message')?.text).toBe('of this one');
  endWords('message');
  await comeBack();
  expect(wordsAt('message')?.text).toBe('of another tab');
});

it('keeps both texts where two of them meet', () => {
  writeWords({ at: 'message' }, { text: 'later', more: { to: 'b' } });
  const { id } = wordsAt('message')!;
  giveBack({ at: 'message' }, { text: 'earlier', more: { to: 'a', by: 'a' } });
  expect(wordsAt('message')).toMatchObject({ text: 'earlier\nlater', more: { to: 'b', by: 'a' } });
  expect(wordsAt('message')?.id).not.toBe(id);
  // A field that was opened and not changed says nothing.
  writeWords({ at: 'edit 1' }, { text: 'stored', over: 'stored' });
  moveWords('message', { at: 'edit 1', threadId: 'plain' });
  expect([wordsAt('message'), wordsAt('edit 1')?.text]).toEqual([undefined, 'earlier\nlater']);
});

it('keeps the order of messages that come back one after the other, and what is written since below them', () => {
  const comeBack = (text: string, sentAt: number) => giveBack({ at: 'message' }, { text, returned: [{ text, sentAt }] });
  writeWords({ at: 'message' }, { text: 'since' });
  comeBack('one', 1);
  comeBack('three', 3);
  comeBack('two', 2);
  expect(wordsAt('message')?.text).toBe('one\ntwo\nthree\nsince');
  writeWords({ at: 'message' }, { text: 'changed' });
  comeBack('four', 4);
  expect(wordsAt('message')?.text).toBe('four\nchanged');
  endWords('message');
});

it('takes the words of who leaves by choice out of the phone', () => {
  writeWords({ at: 'message' }, { text: 'half' });
  asksFirst();
  dropWords('ana');
  end();
  expect(onDisk()).toBe('');
});
