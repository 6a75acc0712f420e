import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { LATE_MS } from '@/foundation/backend/tell-when-late';
import { showAlert } from '@/platform/alert';

import { SAVE_DELAY_MS, saveNow, saveSoon, unsavedContent } from './document-saves';

vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));

let documentId = 0;
let id = '';
let answers: { content: string; resolve: () => void; reject: (error: Error) => void }[] = [];
let isWebSocketConnected = true;
const client = {
  connectionState: () => ({ isWebSocketConnected }),
  mutation: (_reference: unknown, { content }: { content: string }) =>
    new Promise<void>((resolve, reject) => void answers.push({ content, resolve, reject })),
} as unknown as Parameters<typeof saveSoon>[0];

const sent = () => answers.map(({ content }) => content);
const settle = () => vi.advanceTimersByTimeAsync(0);
const asksBeforeClosing = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));

beforeEach(() => {
  vi.useFakeTimers();
  answers = [];
  isWebSocketConnected = true;
  id = `document-${documentId++}`;
});
afterEach(() => {
  vi.useRealTimers();
  vi.mocked(showAlert).mockClear();
});

it('saves once the person pauses, and is done when the last text is taken', async () => {
  saveSoon(client, id, 'a');
  vi.advanceTimersByTime(300);
  saveSoon(client, id, 'ab');
  vi.advanceTimersByTime(SAVE_DELAY_MS - 1);
  expect(sent()).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(sent()).toEqual(['ab']);
  // The app is left while the same text is on its way.
  saveNow(client, id);
  expect(sent()).toEqual(['ab']);

  saveSoon(client, id, 'abc');
  answers[0]!.resolve();
  await settle();
  expect(unsavedContent(id)).toBe('abc');
  saveNow(client, id);
  answers[1]!.resolve();
  await settle();
  expect(unsavedContent(id)).toBeUndefined();
});

it('has a browser ask before it closes, until the last letter is saved', async () => {
  saveSoon(client, id, 'a');
  expect(asksBeforeClosing()).toBe(true);
  saveNow(client, id);
  answers[0]!.resolve();
  await settle();
  expect(asksBeforeClosing()).toBe(false);
});

it('tells of words that wait for a connection, and saves them once there is one', async () => {
  isWebSocketConnected = false;
  saveSoon(client, id, 'a');
  saveNow(client, id);
  await vi.advanceTimersByTimeAsync(LATE_MS);
  expect(showAlert).toHaveBeenCalledExactlyOnceWith("Couldn't save your changes", expect.stringContaining('Check your connection'));
  expect(unsavedContent(id)).toBe('a');
  answers[0]!.resolve();
  await settle();
  expect(unsavedContent(id)).toBeUndefined();
});

it('keeps a refused text, tells about it when nobody looks, and sends it again', async () => {
  saveSoon(client, id, 'old');
  saveNow(client, id);
  saveSoon(client, id, 'new');
  saveNow(client, id);
  // Overtaken by the second.
  answers[0]!.reject(new Error('late'));
  await settle();
  expect(showAlert).not.toHaveBeenCalled();
  answers[1]!.reject(new Error('No room left.'));
  await settle();
  expect(showAlert).toHaveBeenCalledWith("Couldn't save your changes", 'No room left.');
  expect(unsavedContent(id)).toBe('new');

  saveNow(client, id);
  expect(sent()).toEqual(['old', 'new', 'new']);
  answers[2]!.resolve();
  await settle();
  expect(unsavedContent(id)).toBeUndefined();
});
