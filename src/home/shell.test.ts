import type { ConvexReactClient } from 'convex/react';
import { beforeEach, expect, it, vi } from 'vitest';

import { openHold, revealOpened } from '@/app-state/open-hold';
import { PAGE } from '@/app-state/shell-geometry';
import type { LibraryPick } from '@/foundation/backend/library-pick';
import { showAlert } from '@/platform/alert';
import { realKeyboard, type RealKeyboard } from '@/platform/real-keyboard';
import { pendingSendsOf, type SentTurn } from '@/thread-data/chat-book';

import { createChatSession } from './chat-session';
import { createShell, type Shell } from './shell';

vi.mock('@clerk/expo', () => ({}));
vi.mock('expo-router', () => ({}));
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn() }));

const TURN: SentTurn = { threadId: 'made', userMessageId: 'u', assistantId: 'a', streamId: 's' };

let shell: Shell;
/** What the client holds of every query. */
let rows: object[] = [];
beforeEach(() => {
  const client = { mutation: async () => null, watchQuery: () => ({ localQueryResult: () => rows }) } as unknown as ConvexReactClient;
  shell = createShell(client, createChatSession(client, async () => TURN));
  revealOpened();
  openHold.set(0);
});

const openThreadId = () => shell.session.chat.get().threadId;

it('holds back another thread that is opened from the list, and nothing else', async () => {
  await shell.openThread('a');
  expect(openHold.get()).toBe(0);

  shell.openList();
  await shell.openThread('a');
  expect(openHold.get()).toBe(0);
  expect(shell.heading.get()).toBe(PAGE.chat);

  shell.openList();
  await shell.openThread('b');
  expect(openHold.get()).toBe(1);
  expect(shell.heading.get()).toBe(PAGE.chat);
});

it('keeps a thread drawn that gives way to a new chat, unless it is opened again', async () => {
  await shell.openThread('a');
  await shell.startNewChat();
  expect(openThreadId()).toBeNull();
  expect(shell.outgoing.get()).toMatchObject({ threadId: 'a' });
  await shell.openThread('a');
  expect(shell.outgoing.get()).toBeNull();
});

it('gives the page of a new chat back when the person stays in a temporary one', async () => {
  await shell.session.toggleTemporary();
  await shell.session.send({ text: 'Hello', attachments: [] });
  const { onPullCommit, onPullRelease } = shell.drawer.events;
  vi.mocked(showAlert).mockImplementation((_title, _message, _buttons, options) => options?.onDismiss?.());
  onPullCommit();
  expect(shell.isTurning.get()).toBe(true);
  await onPullRelease();
  expect([openThreadId(), shell.isTurning.get()]).toEqual(['made', false]);

  // A thread that was opened meanwhile is not left for the new chat.
  await shell.session.forgetThread('made');
  onPullCommit();
  await shell.openThread('a');
  await onPullRelease();
  expect(openThreadId()).toBe('a');
});

it.each<[does: string, isStillThere: boolean, act: () => unknown]>([
  ['nothing', true, () => {}],
  ['opens the list', false, () => shell.openList()],
  ['begins a temporary chat', false, () => shell.session.toggleTemporary()],
  ['sends a message', false, () => void shell.session.send({ text: 'Hello', attachments: [] })],
  ['begins to write', false, () => shell.composerFocused(true)],
])('knows that somebody who %s is still where they were: %s', async (_, isStillThere, act) => {
  const isThere = shell.notePlace();
  await act();
  expect(isThere()).toBe(isStillThere);
});

it('sends what is meant for one thread in no other chat', async () => {
  await shell.openThread('b');
  expect(await shell.say({ text: 'Secret' }, 'a')).toBe(false);
  expect(pendingSendsOf(shell.session.chat.get().key)).toEqual([]);
});

it('asks about a file in a new chat where a locked thread is shut', async () => {
  const askAbout = vi.fn();
  shell.composer.current = { fill: vi.fn(), focus: vi.fn(), blur: vi.fn(), attach: vi.fn(), askAbout };
  await shell.openThread('a');
  rows = [{ id: '1', sealed: true }];
  await shell.askAbout({} as LibraryPick);
  expect([openThreadId(), askAbout.mock.calls.length]).toEqual([null, 1]);
  rows = [];
  await shell.openThread('a');
  await shell.askAbout({} as LibraryPick);
  expect([openThreadId(), askAbout.mock.calls.length]).toEqual(['a', 2]);
});

it('keeps the field from being focused while the drawer moves, unless no keyboard comes up with it', () => {
  const hasKeys = vi.spyOn(realKeyboard as RealKeyboard, 'isUsed').mockReturnValue(false);
  const composer = { fill: vi.fn(), focus: vi.fn(), blur: vi.fn(), attach: vi.fn(), askAbout: vi.fn() };
  shell.composer.current = composer;
  shell.drawer.held.set(true);
  shell.composerFocused(true);
  expect([shell.composerFocus.get(), composer.blur.mock.calls.length]).toEqual([false, 1]);
  hasKeys.mockReturnValue(true);
  shell.composerFocused(true);
  expect(shell.composerFocus.get()).toBe(true);
  shell.composerFocused(false);
  hasKeys.mockReturnValue(false);
  shell.drawer.held.set(false);
  shell.composerFocused(true);
  expect(shell.composerFocus.get()).toBe(true);
});
