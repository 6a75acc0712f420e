/*
 * Runs the preview of a file and the opening of its session against a fake client, whose `action`
 * gives the backend's answer and whose one message says whether the thread is locked. A preview is
 * judged by the open viewer and what its `load` yields, a session by the alert shown and the link
 * opened.
 */
import { renderHook } from '@testing-library/react';
import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import { fileViewer, useDrawsFiles } from '@/files/file-viewer';

import { openSessionOfFile, previewFile, type FileSource } from './local-files';

const alerts = vi.hoisted(() => vi.fn());
const opened = vi.hoisted(() => vi.fn(async (_: string) => {}));
vi.mock('@clerk/expo', () => ({}));
vi.mock('@/platform/alert', () => ({ showAlert: alerts }));
vi.mock('@/platform/links', () => ({ links: { open: opened } }));

beforeEach(() => void renderHook(useDrawsFiles));
// An alert left over from an earlier test could otherwise satisfy a later `toHaveBeenCalledWith`.
afterEach(() => vi.clearAllMocks());

const PLOT = { name: 'plot.svg', url: 'https://example.com/plot.svg', type: 'image/svg+xml', size: 1 };

const clientWith = (action: unknown, sealed: boolean) => {
  const rows = [{ id: 'm', role: 'user', content: '', createdAt: 1, sealed }];
  return {
    action,
    connectionState: () => ({ isWebSocketConnected: true }),
    watchQuery: () => ({ localQueryResult: () => rows }),
  } as unknown as ConvexReactClient;
};

/** Where files are found when the backend gives this answer. */
const source = (answer: unknown, more: Partial<FileSource> = {}): FileSource => {
  // An Error as the answer makes the call fail; anything else, null too, is what a successful call
  // returns.
  const action = () => (answer instanceof Error ? Promise.reject(answer) : Promise.resolve(answer));
  return { client: clientWith(action, false), threadId: 't', ...more };
};

const loadShown = () => {
  const shown = fileViewer.get();
  return shown && 'load' in shown ? shown.load() : undefined;
};

test('the copy that a reply handed over is shown, however its path is written', async () => {
  // Only the second copy has a path, with a small drive letter and backslashes, and it has to
  // match the `C:/` form asked for.
  const saved = [PLOT, { ...PLOT, path: 'c:\\work\\plot.svg' }];
  // Without a thread, and with an action that would fail, the file can only come from `saved`.
  previewFile({ path: 'C:/work/plot.svg', line: 3 }, source(new Error('Not asked'), { threadId: null, saved }));
  expect(fileViewer.get()).toMatchObject({ name: 'plot.svg' });
  expect(await loadShown()).toMatchObject({ url: PLOT.url, line: 3 });
});

// The first case has an answer ready, so it is the missing thread that makes it fail.
test.each([
  ['there is no thread', source(PLOT, { threadId: null })],
  ['the computer has no such file', source(null)],
])('nothing is shown when %s', async (_, from) => {
  previewFile({ path: '/a/b.txt' }, from);
  await expect(loadShown()).rejects.toThrow('No connected project');
});

test.each([
  ['a chat without a thread', source('', { threadId: null }), ['No connected Dovra project', undefined]],
  ['a link to elsewhere', source('https://example.com'), ['Couldn’t open Dovra Code', 'Invalid session link']],
  ['a failed call', source(new Error('No room.')), ['Couldn’t open Dovra Code', 'No room.']],
])('%s opens no session', async (_, from, words) => {
  await openSessionOfFile({ path: '/a/b.txt' }, from);
  expect(alerts).toHaveBeenCalledWith(...words);
  expect(opened).not.toHaveBeenCalled();
});

test('a phone without the coding tool says where to look', async () => {
  // Fails one call only; after it, opening a link succeeds again.
  opened.mockRejectedValueOnce(new Error('No app'));
  await openSessionOfFile({ path: '/a/b.txt' }, source('dovracode://threads/1'));
  expect(alerts).toHaveBeenCalledWith('Open Dovra Code on your computer', 'This phone can’t open Dovra Code links.');
});

test('a path out of a locked thread never leaves the phone', async () => {
  // One spy serves both ways out, the preview and the session, so the single check at the end
  // covers both. Each is awaited first, so that a request would have been counted by then.
  const action = vi.fn();
  const locked = { client: clientWith(action, true), threadId: 't' };
  previewFile({ path: '/secret/plan.md' }, locked);
  await expect(loadShown()).rejects.toThrow('locked');
  await openSessionOfFile({ path: '/secret/plan.md' }, locked);
  expect(action).not.toHaveBeenCalled();
});
