import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';

import { giveBack, placeOf, wordsAt } from '@/app-state/begun-words';
import { lockJudge, type Lock } from '@/app-state/thread-lock';
import type { DraftAttachment } from '@/attachments/draft-attachment';
import { clearCodeTarget, pickCodeTarget } from '@/code/sessions/code-target';
import { forgetUser, noteDataOwner } from '@/foundation/forget-user';
import { forgetKeptValues, keepValue } from '@/foundation/kept-values';
import { createStore } from '@/foundation/store';
import { holdKey, shutLocks } from '@/locked/thread-keys';
import { realKeyboard, type RealKeyboard } from '@/platform/real-keyboard';
import { openForm } from '@/secure/open-forms';
import { useJudgeLocks } from '@/thread-data/use-judge-locks';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { withBackend } from '../../tests/backend-provider';
import { Composer } from './composer';

const { sendMeanwhile, files } = vi.hoisted(() => ({
  sendMeanwhile: vi.fn(),
  files: { attachments: [] as unknown[], release: vi.fn(), discard: vi.fn(), remove: vi.fn() },
}));
vi.mock('expo-router', () => ({ router: { push() {} } }));
vi.mock('@clerk/expo', () => ({ useAuth: () => ({ userId: 'ana' }), getClerkInstance: () => ({ user: { id: 'ana' } }) }));
vi.mock('@/attachments/use-attachments', () => ({ useAttachments: () => files }));
vi.mock('@/thread-data/use-while-replying', () => ({
  useWhileReplying: () => ({ waiting: [], send: sendMeanwhile, remove: async () => null }),
}));

let service: Awaited<ReturnType<typeof startTestBackend>>;
beforeAll(async () => void (service = await startTestBackend(functions)));
afterAll(() => service.close());

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.clearAllMocks();
  files.attachments = [];
  files.release.mockImplementation(() => ({ sent: files.attachments.map((draft) => (draft as DraftAttachment).sent), drafts: files.attachments }));
  clearCodeTarget();
  forgetKeptValues();
  noteDataOwner('ana');
});
afterEach(() => forgetUser());
afterEach(cleanup);

const asksBeforeClosing = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));

const PHONE = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } };

/** A composer whose sends are answered by hand. */
function open({ running = false } = {}) {
  let answer: (isTaken: Promise<boolean>) => void;
  const onSend = vi.fn(() => new Promise<boolean>((resolve) => void (answer = resolve)));
  const Backend = withBackend(service.reactClient());
  const Locks = () => (useJudgeLocks(), null);
  const inThread = (threadId: string) => (
    <Backend>
      <Locks />
      <SafeAreaProvider initialMetrics={PHONE}>
        <Composer threadId={threadId} onSend={onSend} running={running} onStop={() => {}} />
      </SafeAreaProvider>
    </Backend>
  );
  const { rerender } = render(inThread('t'));
  const go = (threadId: string) => rerender(inThread(threadId));
  return { onSend, go, settle: (isTaken: Promise<boolean>) => act(async () => answer(isTaken)) };
}

const picture: DraftAttachment = {
  id: 'p',
  name: 'cat.png',
  size: 3,
  type: 'image/png',
  uri: 'file:cat.png',
  picture: true,
  status: 'ready',
  progress: createStore(1),
  sent: { id: 'p', name: 'cat.png', size: 3, type: 'image/png', storageId: 's', width: 4, height: 3 },
};

const field = () => screen.getByLabelText<HTMLTextAreaElement>('Message');
const type = (value: string) => fireEvent.change(field(), { target: { value } });
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

it('sends once for two quick presses, and is free for the next message at once', async () => {
  const { onSend, settle } = open();
  type('  Hello ');
  press('Send');
  press('Send');
  expect(onSend).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ text: 'Hello' }));
  expect(field().value).toBe('');
  type('next');
  press('Send');
  expect(onSend).toHaveBeenCalledTimes(1);
  await settle(Promise.resolve(true));
  expect(field().value).toBe('next');
});

it.each([
  ['', 'a '],
  ['  ', 'a '],
  ['b', 'a \nb'],
])('gives back what was not sent, above %j typed since', async (since, expected) => {
  const { settle } = open();
  type('a ');
  press('Send');
  type(since);
  await settle(Promise.reject(new Error('gone')));
  expect(field().value).toBe(expected);
  expect(field().selectionStart).toBe(expected.length);
});

it('takes a draft along to other threads, but for what was written in a locked one', () => {
  const threadOf = (id: string) => ({ id, title: '', createdAt: 1, updatedAt: 1, locked: id === 'locked' });
  keepValue('threads', 'ana', ['t', 'locked'].map(threadOf));
  holdKey('locked', new Uint8Array(32));
  const { go } = open();
  type('For all');
  go('locked');
  expect(field().value).toBe('For all');
  go('t');
  expect(field().value).toBe('For all');
  go('locked');
  type('A secret');
  expect(asksBeforeClosing()).toBe(true);
  go('t');
  expect(field().value).toBe('');
  expect(asksBeforeClosing()).toBe(true);
  type('For t');
  go('locked');
  expect(field().value).toBe('A secret');
  go('t');
  expect(field().value).toBe('For t');
  type('');
  go('locked');
  expect(field().value).toBe('A secret');
  type('');
  expect(asksBeforeClosing()).toBe(false);
});

it('leaves a draft behind the lock that its thread gets', () => {
  keepValue('threads', 'ana', ['t', 'u'].map((id) => ({ id, title: '', createdAt: 1, updatedAt: 1, locked: false })));
  const { go } = open();
  const lock = (as: Lock) => act(() => lockJudge.set(() => (threadId: string) => (threadId === 't' ? as : 'plain')));
  type('Between us');
  lock('shut');
  go('u');
  expect(field().value).toBe('');
  go('t');
  lock('open');
  expect(field().value).toBe('Between us');
});

it('keeps apart what has come back to two threads', () => {
  keepValue('threads', 'ana', ['t', 'u'].map((id) => ({ id, title: '', createdAt: 1, updatedAt: 1, locked: false })));
  for (const threadId of ['t', 'u']) giveBack(placeOf({ threadId }), { text: `For ${threadId}` });
  const { go } = open();
  expect(field().value).toBe('For t');
  type('For t and more');
  go('u');
  expect(field().value).toBe('For u');
  go('t');
  expect(field().value).toBe('For t and more');
});

it('sends files with what the person saw of them, and puts them back when that failed', async () => {
  files.attachments = [picture, { ...picture, id: 'q', preview: 'small:q', sent: { ...picture.sent!, id: 'q' } }];
  const { onSend, settle } = open();
  press('Send');
  const [message] = onSend.mock.calls[0] as unknown as [{ attachments: unknown[]; shown: unknown[] }];
  expect(message.attachments).toHaveLength(2);
  expect(message.shown).toMatchObject([{ id: 'p', url: 'file:cat.png', width: 4 }, { id: 'q', url: 'small:q' }]);
  await settle(Promise.resolve(false));
  expect(wordsAt('message')?.files).toEqual(files.attachments);

  press('Send');
  await settle(Promise.resolve(true));
  // The sent message goes on showing the first one's own file.
  expect(files.discard).toHaveBeenCalledExactlyOnceWith([files.attachments[1]]);
});

it.each(['uploading', 'error'] as const)('waits with a file that is not ready: %s', (status) => {
  files.attachments = [{ ...picture, status }];
  const { onSend } = open();
  type('look');
  press('Send');
  expect(onSend).not.toHaveBeenCalled();
});

it('gives a message to a code session back to that one alone', async () => {
  keepValue('threads', 'ana', [{ id: 't', title: '', createdAt: 1, updatedAt: 1, locked: false }]);
  const { settle } = open();
  const shown = () => [field().value, field().placeholder];
  act(() => pickCodeTarget('t', '1', 'Fix tests'));
  type('go');
  press('Send');
  expect(shown()).toEqual(['', 'Ask Korvu']);
  await settle(Promise.resolve(false));
  expect(shown()).toEqual(['go', 'Message Fix tests']);

  press('Send');
  act(() => pickCodeTarget('t', '2', 'Write docs'));
  type('in plain words');
  await settle(Promise.resolve(false));
  expect(shown()).toEqual(['in plain words', 'Message Write docs']);
  type('');
  expect(shown()).toEqual(['go', 'Message Fix tests']);
});

it('hands a message over to the reply under way, and shows why that failed', async () => {
  open({ running: true });
  type('shorter');
  sendMeanwhile.mockResolvedValue('This chat hasn’t started yet.');
  await act(async () => press('Steer'));
  expect(sendMeanwhile).toHaveBeenCalledExactlyOnceWith('steer', expect.objectContaining({ text: 'shorter' }));
  expect(field().value).toBe('shorter');
  screen.getByText('This chat hasn’t started yet.');
});

it('hands it over in the other way with Ctrl and Enter', async () => {
  vi.spyOn(realKeyboard as RealKeyboard, 'asksToSend').mockReturnValueOnce(true);
  open({ running: true });
  type('later');
  sendMeanwhile.mockResolvedValue(null);
  await act(async () => fireEvent.keyDown(field(), { key: 'Enter', ctrlKey: true }));
  expect(sendMeanwhile).toHaveBeenCalledExactlyOnceWith('queue', expect.objectContaining({ text: 'later' }));
});

it('keeps no local file for a message that waits for the end of a reply', async () => {
  files.attachments = [picture];
  open({ running: true });
  sendMeanwhile.mockResolvedValue(null);
  await act(async () => press('Queue'));
  expect(files.discard).toHaveBeenCalledExactlyOnceWith([picture]);
});

it('has what is written for a locked thread wait behind its lock', async () => {
  const unlock = () => act(async () => holdKey('t', new Uint8Array(32)));
  keepValue('threads', 'ana', [{ id: 't', title: '', createdAt: 1, updatedAt: 1, locked: true }]);
  open();
  await unlock();
  type('my secret');
  await act(async () => shutLocks(['another']));
  expect(field().value).toBe('my secret');
  await act(async () => shutLocks(['t']));
  expect(field().value).toBe('');
  await unlock();
  expect(field().value).toBe('my secret');
});

it.each([
  { typed: '', leaves: true },
  { typed: 'By the', leaves: false },
])('hands the keyboard to a form for a secret that comes while "$typed" is written: $leaves', async ({ typed, leaves }) => {
  open();
  const field = screen.getByRole('textbox', { name: 'Message' });
  act(() => field.focus());
  fireEvent.change(field, { target: { value: typed } });
  const secret = { focus: vi.fn(), blur: vi.fn(), isFocused: () => false };
  let close = () => {};
  act(() => void (close = openForm(() => [secret])));
  expect(secret.focus).toHaveBeenCalledTimes(leaves ? 1 : 0);
  act(() => close());
});
