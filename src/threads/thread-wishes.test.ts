import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { api } from '@/foundation/backend/api';
import { connectionOf, holdToLine } from '@/foundation/backend/line';
import { takeUpWishes, wishes, withWishes } from '@/foundation/backend/wishes';
import { forgetUser, noteDataOwner } from '@/foundation/forget-user';
import { lastingFiles } from '@/platform/files';
import { dropKeptWords } from '@/thread-data/outbox';
import { useThreadList, type ThreadSummary } from '@/thread-data/thread-summaries';
import { useFolderList } from '@/thread-data/use-folder-list';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { withBackend } from '../../tests/backend-provider';
import { loseLine } from '../../tests/lose-line';
import { lockElsewhere } from '../../tests/lock-elsewhere';
import { createThreadActions } from './thread-actions';

vi.mock('@clerk/expo', () => ({ useAuth: () => ({ userId: 'ana' }), getClerkInstance: () => ({ user: { id: 'ana' } }) }));
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
let id: string;

/** A phone that shows the list. */
async function open() {
  const phone = holdToLine(service.reactClient('ana'));
  phone.watchQuery(api.threads.listForCurrentUser, {}).onUpdate(() => {});
  await vi.waitFor(() => expect(listOn(phone)).toBeDefined());
  return phone;
}
const listOn = (phone: ConvexReactClient) =>
  withWishes(api.threads.listForCurrentUser, {}, phone.watchQuery(api.threads.listForCurrentUser, {}).localQueryResult()) as ThreadSummary[];
const shown = () => listOn(client).find((thread) => thread.id === id)!;
const stored = (name: string, args: object) =>
  expect(service.backend.mutation(`threads:${name}`, { threadId: id, ...args }, { account: 'ana', origin: '' }).success).toBe(true);

beforeEach(async () => {
  noteDataOwner('ana');
  service = await startTestBackend(functions);
  service.backend.backstage('threads.demo', {}, { account: 'ana', origin: service.url });
  client = await open();
  id = listOn(client).find(({ title }) => title === 'What grows in the shade')!.id;
});
afterEach(async () => {
  vi.restoreAllMocks();
  forgetUser();
  await service.close();
});

const goOffline = () => loseLine(service, client);

it('shows at once without a connection, and the last wish reaches the backend', async () => {
  const back = await goOffline();
  const actions = createThreadActions(client);
  const all = [actions.rename(id, 'Ferns'), actions.rename(id, 'Moss'), actions.setPinned(id, true)];
  expect(shown()).toMatchObject({ title: 'Moss', pinnedAt: expect.any(Number) });
  await back();
  await Promise.all(all);
  expect(wishes.get()).toEqual([]);
  expect(shown()).toMatchObject({ title: 'Moss', pinnedAt: expect.any(Number) });
});

it('brings the last wish also when the one before it has arrived unseen', async () => {
  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  service.backend.switches.setTrap({ kind: 'cut', call: 'threads.updateThread', when: 'after' });
  const actions = createThreadActions(client);
  const first = actions.rename(id, 'Ferns');
  await vi.waitFor(() => expect(connectionOf(client)).toBe('lost'));
  const last = actions.rename(id, 'Moss');
  refuse.mockRestore();
  window.dispatchEvent(new Event('online'));
  await Promise.all([first, last]);
  await vi.waitFor(() => expect(shown().title).toBe('Moss'));
});

it('leaves what another device has set meanwhile', async () => {
  const back = await goOffline();
  const renamed = createThreadActions(client).rename(id, 'Ferns');
  stored('updateThread', { title: 'Moss' });
  await back();
  await renamed;
  expect(shown().title).toBe('Moss');
});

it('leaves the name that another device has given in a short gap of the line', async () => {
  service.sync.stall(60_000);
  const renamed = createThreadActions(client).rename(id, 'Ferns');
  stored('updateThread', { title: 'Moss' });
  service.sync.cut();
  await renamed;
  expect(shown().title).toBe('Moss');
});

it('puts the name that a person gives over the one that was being written', async () => {
  stored('regenerateTitle', {});
  await vi.waitFor(() => expect(shown().titleStatus).toBe('generating'));
  const back = await goOffline();
  const actions = createThreadActions(client);
  const renamed = [actions.rename(id, 'Ferns'), actions.rename(id, 'Moss')];
  stored('updateThread', { title: 'Plants in the shade' });
  await back();
  await Promise.all(renamed);
  await vi.waitFor(() => expect(shown().title).toBe('Moss'));
});

it('shows on the lists that the phone has kept, as long as there was no connection yet', async () => {
  const open = (phone: ConvexReactClient) => renderHook(() => [useThreadList().threads, useFolderList().folders] as const, { wrapper: withBackend(phone) });
  const before = open(client);
  await waitFor(() => expect(before.result.current).not.toContain(undefined));
  const folder = before.result.current[1]![0]!.id;
  cleanup();
  await goOffline();
  const phone = service.reactClient('ana');
  const { result } = open(phone);
  act(() => {
    void createThreadActions(phone).rename(id, 'Ferns');
    void createThreadActions(phone).renameFolder(folder, 'Garden');
  });
  const [threads, folders] = result.current;
  expect([threads?.find((thread) => thread.id === id)?.title, folders?.find((each) => each.id === folder)?.name]).toEqual(['Ferns', 'Garden']);
  cleanup();
});

it('outlives the app', async () => {
  await goOffline();
  void createThreadActions(client).rename(id, 'Ferns');
  // Closed, and opened where there is a connection.
  void client.close();
  forgetUser();
  vi.restoreAllMocks();
  noteDataOwner('ana');
  client = await open();
  expect(shown().title).toBe('What grows in the shade');
  takeUpWishes(client);
  await vi.waitFor(() => expect(shown().title).toBe('Ferns'));
  await vi.waitFor(() => expect(wishes.get()).toEqual([]));
  expect(shown().title).toBe('Ferns');
});

it('takes no name to a thread that another device has locked meanwhile, and says so', async () => {
  const back = await goOffline();
  const renamed = expect(createThreadActions(client).rename(id, 'Secret ferns')).rejects.toThrow('locked');
  lockElsewhere(service.backend, id);
  const taken = vi.spyOn(service.backend, 'mutation');
  await back();
  await renamed;
  expect(JSON.stringify(taken.mock.calls)).not.toContain('Secret');
});

it('keeps no name on the disk of a thread that is locked now', async () => {
  await goOffline();
  const onDisk = () => lastingFiles.list('wishes-v1/ana').map((name) => lastingFiles.read(`wishes-v1/ana/${name}`) ?? '').join();
  void createThreadActions(client).rename(id, 'Secret ferns');
  expect(onDisk()).toContain('Secret');
  dropKeptWords([id]);
  expect(onDisk()).not.toContain('Secret');
});

it('takes its own former wish, which has arrived unseen, for no other device', async () => {
  const back = await goOffline();
  const actions = createThreadActions(client);
  const all = [actions.rename(id, 'Ferns'), actions.rename(id, 'Moss')];
  stored('updateThread', { title: 'Ferns' });
  await back();
  await Promise.all(all);
  expect(shown().title).toBe('Moss');
});
