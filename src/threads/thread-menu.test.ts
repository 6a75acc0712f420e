import { afterEach, expect, test, vi } from 'vitest';

import type { ThreadSummary } from '@/thread-data/thread-summaries';

import type { MenuDeps } from './menu-deps';
import { buildThreadMenu } from './thread-menu';

const { showAlert, push } = vi.hoisted(() => ({ showAlert: vi.fn(), push: vi.fn() }));
vi.mock('@/platform/alert', () => ({ showAlert }));
vi.mock('expo-router', () => ({ router: { push } }));
afterEach(() => vi.clearAllMocks());

const thread: ThreadSummary = { id: 't', title: 'Tides', createdAt: 0, updatedAt: 0, locked: false };
const folders = [
  { id: 'f', name: 'Harbour', order: 0 },
  { id: 'g', name: 'Garden', order: 1 },
];

const called = vi.fn();
const deps = {
  actions: new Proxy(
    {},
    {
      get:
        (_, name) =>
        async (...args: unknown[]) =>
          called(name, ...args),
    },
  ),
  removed: (id: string) => called('removed', id),
} as unknown as MenuDeps;

const menuOf = (fields: Partial<ThreadSummary> = {}, known = folders) => {
  const items = buildThreadMenu({ ...thread, ...fields }, known, deps);
  const all = [...items, ...(items.find(({ key }) => key === 'move')?.children ?? [])];
  return { labels: items.map(({ label }) => label), find: (key: string) => all.find((item) => item.key === key) };
};

test('a thread offers what can be done with it', () => {
  expect(menuOf().labels).toEqual(['Rename', 'Regenerate title', 'Pin', 'Move to project', 'Files', 'Share', 'Lock', 'Delete']);
  expect(menuOf({ locked: true, pinnedAt: 5 }).labels).toEqual(['Unpin', 'Move to project', 'Unlock', 'Delete']);
  expect(menuOf({ titleStatus: 'generating' }).find('regenerate-title')?.disabled).toBe(true);
  menuOf().find('files')?.onPress?.();
  expect(push).toHaveBeenCalledWith({ pathname: '/files', params: { thread: 't' } });
});

test('the project that it is in is checked, and a press on it takes the thread out', () => {
  const inside = menuOf({ folderId: 'f' });
  expect([inside.find('folder:f')?.checked, inside.find('folder:g')?.checked]).toEqual([true, false]);
  inside.find('folder:f')?.onPress?.();
  inside.find('folder:g')?.onPress?.();
  expect(called.mock.calls).toEqual([
    ['moveToFolder', 't', null],
    ['moveToFolder', 't', 'g'],
  ]);
  expect(menuOf({ folderId: 'gone' }).find('remove-from-folder')).toBeUndefined();
  expect(menuOf({}, []).find('new-folder')?.divided).toBe(false);
});

test('it is deleted only once the person has agreed, and its screen lets go of it as it goes', async () => {
  menuOf().find('delete')?.onPress?.();
  expect(called).not.toHaveBeenCalled();
  const [, words, buttons] = showAlert.mock.lastCall as [string, string, { text: string; onPress?: () => void }[]];
  expect(words).toContain('“Tides”');
  buttons.find(({ text }) => text === 'Delete')?.onPress?.();
  await vi.waitFor(() => expect(called).toHaveBeenCalledWith('remove', 't', expect.any(Function)));
  expect(called).toHaveBeenCalledOnce();
  const [, , gone] = called.mock.lastCall as [string, string, () => void];
  gone();
  expect(called).toHaveBeenLastCalledWith('removed', 't');
});
