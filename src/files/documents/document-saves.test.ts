/*
 * Drives the saving of documents against a fake backend whose answers each test gives by hand.
 * Texts go in through saveSoon and saveNow, the mutations they cause pile up in a list, and
 * resolving or rejecting an entry plays the backend's reply. Closing the app is played by
 * forgetUser, and starting it again by noteDataOwner followed by saveLeftDocuments. The saving
 * module keeps its table across tests, so each test works on a document id of its own and settles
 * what it sent.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { LATE_MS } from '@/foundation/backend/tell-when-late';
import { threadApi } from '@/foundation/backend/thread-api';
import { forgetUser, noteDataOwner } from '@/foundation/forget-user';
import { showAlert } from '@/platform/alert';
import { lastingFiles } from '@/platform/files';

import { SAVE_DELAY_MS, saveLeftDocuments, saveNow, saveSoon, unsavedContent } from './document-saves';

vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));

/** The text that is changed. */
const OVER = 'before';

let documentId = 0;
let id = '';
/**
 * Mutations in the order in which they were called, so an index picks the save to answer.
 */
let answers: { content: string; resolve: () => void; reject: (error: Error) => void }[] = [];
let isWebSocketConnected = true;
/** What the backend has, and whose newest version that is. */
let stored = OVER;
/**
 * Shared by all tests and not reset between them, so a changed author stays until another test
 * sets it.
 */
const newest = { id: 'v3', number: 3, by: 'user', how: 'edited' };
const client = {
  connectionState: () => ({ isWebSocketConnected }),
  query: async (reference: unknown) => (reference === threadApi.versions.list ? [newest] : { content: stored }),
  // A plain text waits here until a test answers it, and only resolving it changes what is stored.
  // A call with a versionId is noted as 'v3 again', resolves at once and leaves the stored text as
  // it is.
  mutation: (_reference: unknown, { content, versionId }: { content: string; versionId?: string }) =>
    new Promise<void>((resolve, reject) => {
      const take = () => {
        stored = content;
        resolve();
      };
      answers.push(versionId ? { content: `${versionId} again`, resolve, reject } : { content, resolve: take, reject });
      if (versionId) resolve();
    }),
} as unknown as Parameters<typeof saveSoon>[0];

const sent = () => answers.map(({ content }) => content);
/**
 * Moves no time, but lets pending promises run on, so the queries and mutations behind a save get
 * their turn.
 */
const settle = () => vi.advanceTimersByTimeAsync(0);
/**
 * dispatchEvent returns false when a listener prevented the default, which is how a page asks to
 * stay open.
 */
const asksBeforeClosing = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));

beforeEach(() => {
  vi.useFakeTimers();
  answers = [];
  stored = OVER;
  isWebSocketConnected = true;
  id = `document-${documentId++}`;
});
afterEach(() => {
  vi.useRealTimers();
  // The tests count alerts, so calls from one must not reach the next.
  vi.mocked(showAlert).mockClear();
});

/** The next start of the app, which finds this text stored. */
async function startOver(text: string) {
  stored = text;
  // Saves of the earlier run are dropped unanswered, so the list then holds only what the new run
  // sends.
  answers = [];
  noteDataOwner('ana');
  saveLeftDocuments(client, 'ana');
  await settle();
}

it('saves once the person pauses, and is done when the last text is taken', async () => {
  saveSoon(client, id, 'a', OVER);
  vi.advanceTimersByTime(300);
  saveSoon(client, id, 'ab', OVER);
  // The second edit at 300 ms starts the delay anew, so nothing goes out until the full delay has
  // passed since 'ab'.
  vi.advanceTimersByTime(SAVE_DELAY_MS - 1);
  expect(sent()).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  expect(sent()).toEqual(['ab']);
  // The app is left while the same text is on its way.
  saveNow(client, id);
  await settle();
  expect(sent()).toEqual(['ab']);

  saveSoon(client, id, 'abc', OVER);
  // The answer to 'ab' comes while 'abc' still waits for its timer, so the document must stay
  // unsaved.
  answers[0]!.resolve();
  await settle();
  expect(unsavedContent(id)).toBe('abc');
  saveNow(client, id);
  await settle();
  answers[1]!.resolve();
  await settle();
  expect(unsavedContent(id)).toBeUndefined();
});

it('has a browser ask before it closes, until the last letter is saved', async () => {
  saveSoon(client, id, 'a', OVER);
  expect(asksBeforeClosing()).toBe(true);
  saveNow(client, id);
  await settle();
  answers[0]!.resolve();
  await settle();
  // The question depends on the whole table, so this also needs every earlier test to have left
  // nothing unsaved.
  expect(asksBeforeClosing()).toBe(false);
});

it('tells of words that wait for a connection, and saves them once there is one', async () => {
  isWebSocketConnected = false;
  saveSoon(client, id, 'a', OVER);
  saveNow(client, id);
  await vi.advanceTimersByTimeAsync(LATE_MS);
  expect(showAlert).toHaveBeenCalledExactlyOnceWith("Couldn't save your changes", expect.stringContaining('Check your connection'));
  expect(unsavedContent(id)).toBe('a');
  // Being late only raises the alert. The save itself goes on waiting, and its own answer still
  // clears the text.
  answers[0]!.resolve();
  await settle();
  expect(unsavedContent(id)).toBeUndefined();
});

it('keeps a refused text, tells about it when nobody looks, and sends it again', async () => {
  saveSoon(client, id, 'old', OVER);
  saveNow(client, id);
  await settle();
  saveSoon(client, id, 'new', OVER);
  saveNow(client, id);
  // Overtaken by the second.
  answers[0]!.reject(new Error('late'));
  await settle();
  expect(showAlert).not.toHaveBeenCalled();
  answers[1]!.reject(new Error('No room left.'));
  await settle();
  expect(showAlert).toHaveBeenCalledWith("Couldn't save your changes", 'No room left.');
  expect(unsavedContent(id)).toBe('new');

  // The text equals the one sent last, but the noted error lets it through where saveNow would
  // otherwise return early.
  saveNow(client, id);
  await settle();
  expect(sent()).toEqual(['old', 'new', 'new']);
  answers[2]!.resolve();
  await settle();
  expect(unsavedContent(id)).toBeUndefined();
});

it.each([
  ['keeps what the same person wrote elsewhere', 'user', ['v3 again', 'mine']],
  ['writes over nothing of the assistant, whose version is one of its own', 'assistant', ['mine']],
])('%s since the text was read, and says so', async (_, by, calls) => {
  newest.by = by;
  saveSoon(client, id, 'mi', OVER);
  saveNow(client, id);
  // 'mi' is overtaken before its turn comes, so it never reaches the backend.
  saveSoon(client, id, 'mine', OVER);
  saveNow(client, id);
  stored = 'theirs';
  await settle();
  expect(sent()).toEqual(calls);
  expect(showAlert).toHaveBeenCalledExactlyOnceWith('Changed elsewhere, too', expect.stringContaining('kept as version 3'));

  // A refused 'mine' leaves 'theirs' stored. The first try has noted that text as known, so the
  // next one sends 'mine' alone, and the second alert is about the failure.
  answers.at(-1)!.reject(new Error('refused'));
  await settle();
  saveNow(client, id);
  await settle();
  expect(sent()).toEqual([...calls, 'mine']);
  expect(showAlert).toHaveBeenLastCalledWith("Couldn't save your changes", expect.any(String));
  expect(showAlert).toHaveBeenCalledTimes(2);
  answers.at(-1)!.resolve();
  await settle();
  expect(unsavedContent(id)).toBeUndefined();
});

it('says that a text was changed elsewhere only once nobody writes', async () => {
  // A focused field with words in it stands for somebody writing, though it has nothing to do with
  // the document.
  const field = document.body.appendChild(document.createElement('input'));
  field.value = 'words';
  field.focus();
  saveSoon(client, id, 'mine', OVER);
  stored = 'theirs';
  saveNow(client, id);
  await vi.advanceTimersByTimeAsync(5000);
  // The save doesn't wait for the field; only the alert does.
  expect(sent()).toContain('mine');
  expect(showAlert).not.toHaveBeenCalledWith('Changed elsewhere, too', expect.anything());

  field.remove();
  await vi.advanceTimersByTimeAsync(1000);
  expect(showAlert).toHaveBeenCalledWith('Changed elsewhere, too', expect.stringContaining('kept as version 3'));
  answers.at(-1)!.resolve();
  await settle();
});

it('puts what the app was closed over beneath what somebody has written since', async () => {
  newest.by = 'user';
  noteDataOwner('ana');
  saveSoon(client, id, 'left', OVER);
  forgetUser();
  stored = 'newer';
  noteDataOwner('ana');
  saveLeftDocuments(client, 'ana');
  await settle();
  expect(sent()).toEqual(['v3 again', 'left']);
  answers.at(-1)!.resolve();
  await settle();
  // 'left' is written first so that it becomes a version, and then v3 is put back on top, which
  // leaves the newer text as the current one.
  expect(sent()).toEqual(['v3 again', 'left', 'v3 again']);
  expect(showAlert).toHaveBeenCalledExactlyOnceWith('Changed elsewhere, too', expect.stringContaining('kept as version'));
  expect(unsavedContent(id)).toBeUndefined();
  expect(lastingFiles.list('documents-v1/ana')).toEqual([]);
});

it.each([
  ['brings the newer text back when the app was closed over that', 'left', ['v3 again']],
  ['leaves what somebody has written since the app was closed over that', 'newest', ['v3 again', 'left', 'v3 again']],
])('%s', async (_, now, expected) => {
  noteDataOwner('ana');
  saveSoon(client, id, 'left', OVER);
  forgetUser();
  stored = 'newer';
  noteDataOwner('ana');
  saveLeftDocuments(client, 'ana');
  await settle();
  // The app ends after 'left' was sent but before v3 was put back.
  forgetUser();

  // With 'left' stored, the earlier save has arrived and only v3 is still to be put back. With
  // 'newest' stored, somebody has written again, so the whole round is repeated.
  await startOver(now);
  // In the first case 'left' isn't sent again, so there is nothing to resolve.
  answers.find(({ content }) => content === 'left')?.resolve();
  await settle();
  expect(sent()).toEqual(expected);
  expect(showAlert).toHaveBeenCalledOnce();
  expect(lastingFiles.list('documents-v1/ana')).toEqual([]);
});

it('brings nothing back over what the person wrote on in a left text', async () => {
  noteDataOwner('ana');
  saveSoon(client, id, 'left', OVER);
  forgetUser();
  stored = 'newer';
  noteDataOwner('ana');
  saveLeftDocuments(client, 'ana');
  await settle();
  // Writing on drops the noted newer text, so the next start has nothing to put back. The entry
  // exists already, so the last argument is ignored here.
  saveSoon(client, id, 'left and more', 'left');
  saveNow(client, id);
  forgetUser();

  // It has arrived, but the app was closed before it could hear so.
  await startOver('left and more');
  expect(sent()).toEqual(['left and more']);
  answers[0]!.resolve();
  await settle();
  expect(lastingFiles.list('documents-v1/ana')).toEqual([]);
});

it('takes nothing for somebody else’s that the app was closed over on its way', async () => {
  noteDataOwner('ana');
  // Only 'a' reaches the backend, as the later two wait for its answer. The kept text then holds
  // 'before' as over, 'a' as on its way and 'abc' as content.
  for (const text of ['a', 'ab', 'abc']) {
    saveSoon(client, id, text, OVER);
    saveNow(client, id);
    await settle();
  }
  forgetUser();
  // Finding 'a' stored matches the text noted as on its way, so it isn't taken for a change from
  // elsewhere.
  await startOver('a');
  expect(sent()).toEqual(['abc']);
  expect(showAlert).not.toHaveBeenCalled();
  answers[0]!.resolve();
  await settle();
});

it('saves what the app was closed over, and keeps it until then', async () => {
  noteDataOwner('ana');
  const kept = () => lastingFiles.list('documents-v1/ana');
  saveSoon(client, id, 'a', OVER);
  await vi.advanceTimersByTimeAsync(SAVE_DELAY_MS);
  expect(kept()).toHaveLength(1);
  // As when the app ends: nothing is answered any more.
  forgetUser();
  answers = [];

  // Kept texts are filed by owner, so a start as somebody else must neither send nor remove them.
  noteDataOwner('ben');
  saveLeftDocuments(client, 'ben');
  await settle();
  expect(sent()).toEqual([]);
  noteDataOwner('ana');
  saveLeftDocuments(client, 'ana');
  await settle();
  expect(sent()).toEqual(['a']);
  expect(unsavedContent(id)).toBe('a');
  answers[0]!.resolve();
  await settle();
  // The file goes only once the backend has answered, not when the text is sent.
  expect(kept()).toEqual([]);
  expect(unsavedContent(id)).toBeUndefined();
});

it('keeps the last letters, too, when the person is signed out as they type', async () => {
  noteDataOwner('ana');
  saveSoon(client, id, 'a', OVER);
  // The first edit was written to the file at once, but 'ab' is only in memory while its timer
  // runs. Signing out has to store it before the table is cleared.
  saveSoon(client, id, 'ab', OVER);
  forgetUser();
  await startOver(OVER);
  expect(sent()).toEqual(['ab']);
  answers[0]!.resolve();
  await settle();
});
