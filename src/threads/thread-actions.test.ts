import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import { api } from '@/foundation/backend/api';
import { withWishes } from '@/foundation/backend/wishes';
import { foldersApi, type Folder } from '@/thread-data/folders';
import { projectsApi } from '@/thread-data/projects';
import type { ThreadSummary } from '@/thread-data/thread-summaries';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { createThreadActions, type ThreadActions } from './thread-actions';

vi.mock('@clerk/expo', () => ({ getClerkInstance: vi.fn() }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
beforeEach(async () => {
  service = await startTestBackend(functions);
  service.backend.backstage('threads.demo', {}, { account: 'ana', origin: service.url });
  client = service.reactClient('ana');
});
afterEach(() => service.close());

test.each<
  [string, string, (actions: ThreadActions, ids: { id: string; folder: string }) => Promise<unknown>, object | null]
>([
  [
    'rename',
    'threads.updateThread',
    (actions, { id }) => actions.rename(id, ' Ferns '),
    { title: 'Ferns', titleStatus: 'ready' },
  ],
  ['title', 'threads.regenerateTitle', (actions, { id }) => actions.regenerateTitle(id), { titleStatus: 'generating' }],
  ['pin', 'threads.setPinned', (actions, { id }) => actions.setPinned(id, true), { pinnedAt: expect.any(Number) }],
  ['take out', 'threads.setFolder', (actions, { id }) => actions.moveToFolder(id, null), { folderId: null }],
  ['delete', 'threads.deleteThread', (actions, { id }) => actions.remove(id), null],
  [
    'delete its project',
    'folders.deleteFolder',
    (actions, { folder }) => actions.deleteFolder(folder),
    { folderId: null },
  ],
])('%s shows at once and goes back when the backend refuses', async (_, call, act, fields) => {
  const list = client.watchQuery(api.threads.listForCurrentUser, {});
  const projects = client.watchQuery(foldersApi.list, {});
  const ends = [list.onUpdate(() => {}), projects.onUpdate(() => {})];
  const threads = () =>
    withWishes(api.threads.listForCurrentUser, {}, list.localQueryResult()) as ThreadSummary[] | undefined;
  await vi.waitFor(() => expect([threads(), projects.localQueryResult()]).not.toContain(undefined));
  const before = threads();
  const { id, folderId } = before!.find(({ title }) => title === 'What grows in the shade')!;
  const now = () => threads()!.find((each) => each.id === id);

  service.backend.switches.setTrap({ kind: 'fail', call, words: 'Thread not found' });
  const answer = act(createThreadActions(client), { id, folder: folderId! });
  if (fields) expect(now()).toMatchObject(fields);
  else expect(now()).toBeUndefined();
  await expect(answer).rejects.toThrow('Thread not found');
  expect(threads()).toEqual(before);
  for (const end of ends) end();
});

test('a project that is asked for twice before it is there is made once', async () => {
  const actions = createThreadActions(client);
  const ids = await Promise.all([actions.createFolder('Ferns'), actions.createFolder('Ferns')]);
  expect(new Set(ids).size).toBe(1);
});

test('a new name of a project shows at once, also on its page', async () => {
  const projects = client.watchQuery(foldersApi.list, {});
  const stop = projects.onUpdate(() => {});
  await vi.waitFor(() => expect(projects.localQueryResult()).toBeDefined());
  const { id } = (projects.localQueryResult() as Folder[])[0]!;
  const page = client.watchQuery(projectsApi.get, { projectId: id });
  const leave = page.onUpdate(() => {});
  await vi.waitFor(() => expect(page.localQueryResult()).toBeDefined());

  const answer = createThreadActions(client).renameFolder(id, 'Ferns');
  expect(withWishes(projectsApi.get, { projectId: id }, page.localQueryResult()!)).toMatchObject({ id, name: 'Ferns' });
  expect(withWishes(foldersApi.list, {}, projects.localQueryResult())).toContainEqual(expect.objectContaining({ id, name: 'Ferns' }));
  await answer;
  stop();
  leave();
});
