import type { ConvexReactClient } from 'convex/react';
import type { FunctionReference } from 'convex/server';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { libraryApi } from '@/attachments/library-api';
import { renameComputer } from '@/code/computers/device-actions';
import { devicesApi } from '@/code/computers/devices-api';
import { connectionOf, holdToLine, upToDate } from '@/foundation/backend/line';
import { query } from '@/foundation/backend/reference';
import { takeUpWishes, wishes, withWishes } from '@/foundation/backend/wishes';
import { forgetUser, noteDataOwner } from '@/foundation/forget-user';
import { createLibraryActions } from '@/library/actions';
import type { LibraryItem } from '@/library/item';
import { toggleFavorite } from '@/models/model-favorites';
import { pushApi } from '@/push/push-api';
import { wishSwitch } from '@/settings/general/push-settings';
import { setEnabled } from '@/store/installed-actions';
import { installedApi } from '@/store/installed-api';
import { foldersApi, type Folder } from '@/thread-data/folders';
import { projectsApi } from '@/thread-data/projects';
import { wishDescription } from '@/threads/projects/description-wish';
import { createThreadActions } from '@/threads/thread-actions';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import './wishes';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
beforeEach(async () => {
  noteDataOwner('ana');
  service = await startTestBackend(functions);
  const caller = { account: 'ana', origin: service.url };
  service.backend.backstage('threads.demo', {}, caller);
  service.backend.backstage('library.browse.seed', { count: 2 }, caller);
});
afterEach(async () => {
  vi.restoreAllMocks();
  forgetUser();
  await service.close();
});

const FILES = { view: 'all', paginationOpts: { numItems: 30, cursor: null } };
const pageOf = (answer: unknown) => (answer as { page: LibraryItem[] }).page;
const itemIn = (answer: unknown) => pageOf(answer)[0]!;
const library = (client: ConvexReactClient) => createLibraryActions(client, () => {});
const projectIn = (answer: unknown) => (answer as Folder[])[0]!;

interface Setting {
  /** What shows it. */
  query: FunctionReference<'query'>;
  args?: object;
  read: (answer: never) => unknown;
  /** Given what is shown before. */
  press: (client: ConvexReactClient, shown: never) => unknown;
  becomes: unknown;
}

const SETTINGS: Record<string, Setting> = {
  'a notification switch': {
    query: pushApi.settings,
    read: ({ asks }: { asks: boolean }) => asks,
    press: (client) => wishSwitch(client, { key: 'asks', value: false }),
    becomes: false,
  },
  'an app that is switched off': {
    query: installedApi.listApps,
    read: (apps: { enabled: boolean }[]) => apps[0]!.enabled,
    press: (client, apps: { serverId: string }[]) => setEnabled(client, { kind: 'app', id: apps[0]!.serverId }, false),
    becomes: false,
  },
  'a pinned model': {
    query: query('modelFavorites:get'),
    read: (keys: string[] | null) => keys?.at(-1),
    press: (client) => toggleFavorite(client, 'acme/x'),
    becomes: 'acme/x',
  },
  'the name of a computer': {
    query: devicesApi.devices.list,
    read: ({ devices }: { devices: { name: string }[] }) => devices[0]!.name,
    press: (client) => renameComputer(client, 'studio', 'Attic Mac'),
    becomes: 'Attic Mac',
  },
  'the name of a file': {
    query: libraryApi.files,
    args: FILES,
    read: (answer) => itemIn(answer).name,
    press: (client, answer) => library(client).rename(itemIn(answer), 'Tides.ts'),
    becomes: 'Tides.ts',
  },
  'a favorite file': {
    query: libraryApi.files,
    args: FILES,
    read: (answer) => itemIn(answer).favorite,
    press: (client, answer) => library(client).setFavorite(itemIn(answer), true),
    becomes: true,
  },
  'the name of a project': {
    query: foldersApi.list,
    read: (answer) => projectIn(answer).name,
    press: (client, answer) => createThreadActions(client).renameFolder(projectIn(answer).id, 'Ferns'),
    becomes: 'Ferns',
  },
};

/** A phone that shows the setting. */
async function open({ query: shows, args = {} }: Setting) {
  const client = holdToLine(service.reactClient('ana'));
  const watch = client.watchQuery(shows, args);
  watch.onUpdate(() => {});
  await vi.waitFor(() => expect(watch.localQueryResult()).toBeDefined());
  return { client, shown: () => withWishes(shows, args, watch.localQueryResult()) as never, stored: () => watch.localQueryResult() as never };
}

async function loseLine(client: ConvexReactClient) {
  await upToDate(client);
  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  service.sync.cut();
  await vi.waitFor(() => expect(connectionOf(client)).toBe('lost'));
  return () => refuse.mockRestore();
}

it.each(Object.entries(SETTINGS))('shows %s without a connection, and the next start of the app brings it to the account', async (_, setting) => {
  const { read, press, becomes } = setting;
  const before = await open(setting);
  expect(read(before.shown())).not.toEqual(becomes);
  const mendLine = await loseLine(before.client);
  void press(before.client, before.shown());
  expect(read(before.shown())).toEqual(becomes);

  void before.client.close();
  forgetUser();
  mendLine();
  noteDataOwner('ana');
  const after = await open(setting);
  expect(read(after.stored())).not.toEqual(becomes);
  takeUpWishes(after.client);
  await vi.waitFor(() => expect(read(after.stored())).toEqual(becomes));
  await vi.waitFor(() => expect(wishes.get()).toEqual([]));
});

it('lets what an earlier run has left give way to what the person has set since', async () => {
  const setting = SETTINGS['the name of a project']!;
  const first = await open(setting);
  const mendLine = await loseLine(first.client);
  const { id } = projectIn(first.stored());
  const rename = (client: ConvexReactClient, name: string) => createThreadActions(client).renameFolder(id, name);
  // All of this may happen within a millisecond.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now());
  void rename(first.client, 'Ferns');
  void first.client.close();
  forgetUser();

  noteDataOwner('ana');
  const client = holdToLine(service.reactClient('ana'));
  const renamed = vi.spyOn(service.backend, 'mutation');
  void rename(client, 'Mosses');
  takeUpWishes(client);
  clock.mockRestore();
  await vi.waitFor(() => expect(wishes.get().map(({ args }) => args)).toMatchObject([{ name: 'Mosses' }]));
  mendLine();
  await vi.waitFor(() => expect(wishes.get()).toEqual([]));
  expect(renamed.mock.calls.map(([, args]) => args)).toEqual([expect.objectContaining({ name: 'Mosses' })]);
});

it('leaves the description of a project that another device has written meanwhile, unless the person keeps theirs', async () => {
  const { showAlert } = await import('@/platform/alert');
  const projects = await open({ ...SETTINGS['the name of a project']! });
  const { id } = projectIn(projects.stored());
  const page = projects.client.watchQuery(projectsApi.get, { projectId: id });
  page.onUpdate(() => {});
  await vi.waitFor(() => expect(page.localQueryResult()).toBeDefined());
  for (const answer of ['Use the other one', 'Keep mine']) {
    vi.mocked(showAlert).mockImplementation((_, __, buttons) => buttons?.find(({ text }) => text === answer)?.onPress?.());
    const mendLine = await loseLine(projects.client);
    const wished = wishDescription(projects.client, { projectId: id, description: `Mine, then ${answer}` });
    service.backend.mutation('projects:setDescription', { projectId: id, description: 'Theirs' }, { account: 'ana', origin: '' });
    mendLine();
    window.dispatchEvent(new Event('online'));
    await wished;
    const expected = answer === 'Keep mine' ? `Mine, then ${answer}` : 'Theirs';
    await vi.waitFor(() => expect(page.localQueryResult()?.description).toBe(expected));
  }
});
