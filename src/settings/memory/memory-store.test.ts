import { ConvexError } from 'convex/values';
import { array, assert, asyncProperty, constantFrom, nat, record } from 'fast-check';
import { beforeEach, expect, it, vi } from 'vitest';

import { forgetUser, whileHere } from '@/foundation/forget-user';

import type { Memory } from './memory-api';
import {
  addMemory,
  editMemory,
  forgetEverything,
  forgetMemory,
  loadSources,
  lookAgain,
  memoryStore,
  openMemory,
  refreshMemories,
  removeSource,
} from './memory-store';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => undefined }));

type Client = Parameters<typeof openMemory>[0];
type Call = { name: string; args: Record<string, never>; answer: (value: unknown) => void; refuse: (error: unknown) => void };

const nameOf = (reference: object) => String((reference as Record<symbol, unknown>)[Symbol.for('functionName')]).split(':')[1] ?? '';

/** Calls wait until the test answers them. As in the app, those of a person who has left never end. */
function fakeClient() {
  const calls: Call[] = [];
  const action = (reference: object, args: Record<string, never>) =>
    whileHere(new Promise((answer, refuse) => calls.push({ name: nameOf(reference), args, answer, refuse })));
  const take = (name: string) => {
    const index = calls.findIndex((call) => call.name === name);
    const [call] = index < 0 ? [] : calls.splice(index, 1);
    if (!call) throw new Error(`Nobody has called ${name}.`);
    return call;
  };
  const connection = { isWebSocketConnected: true };
  const connectionState = () => connection;
  return { client: { action, connectionState } as unknown as Client, calls, take, connection };
}

const settle = async () => {
  for (let turn = 0; turn < 20; turn += 1) await Promise.resolve();
};
const memory = (id: string, words = id): Memory => ({ id, memory: words, isStatic: false });
const rows = () => memoryStore.get().memories.rows?.map((row) => row.id);

beforeEach(forgetUser);

/** With the first lists of the page there. */
async function opened(kept: Memory[]) {
  const fake = fakeClient();
  openMemory(fake.client, 'ana');
  fake.take('listMemories').answer({ memories: kept, totalItems: kept.length });
  fake.take('listSources').answer({ sources: [], page: 1, totalPages: 0, totalItems: 0 });
  await settle();
  return fake;
}

it('shows what the backend holds once all is quiet, however answers and failures fall', async () => {
  const step = record({
    act: constantFrom('add', 'edit', 'forget', 'refresh', 'forgetAll', 'answer', 'answer', 'fail', 'break'),
    pick: nat(20),
  });
  await assert(
    asyncProperty(array(step, { maxLength: 25 }), async (steps) => {
      forgetUser();
      let held = [memory('a'), memory('b'), memory('c')];
      let made = 0;
      const { client, calls } = await opened(held);

      const perform = ({ name, args }: Call): unknown => {
        const { id, content } = args as Record<string, string>;
        if (name === 'addMemory') {
          const added = memory(`new-${(made += 1)}`, content);
          held = [...held, added];
          return added;
        }
        if (name === 'editMemory') {
          held = held.map((row) => (row.id === id ? { ...row, memory: content ?? '' } : row));
          return null;
        }
        if (name === 'forgetMemory') held = held.filter((row) => row.id !== id);
        if (name === 'forgetEverything') held = [];
        return null;
      };
      // Lists are read when they are asked for, and may arrive late.
      const lists = new WeakMap<Call, unknown>();
      const noteLists = () => {
        for (const call of calls) {
          if (call.name === 'listMemories' && !lists.has(call)) lists.set(call, { memories: held, totalItems: held.length });
        }
      };
      const finish = (index: number, how: string) => {
        const [call] = calls.splice(index, 1);
        if (!call) return;
        if (call.name === 'listSources') call.answer({ sources: [], page: 1, totalPages: 0, totalItems: 0 });
        else if (how === 'answer') call.answer(call.name === 'listMemories' ? lists.get(call) : perform(call));
        else {
          // The connection may break after the work is done.
          if (how === 'break') perform(call);
          call.refuse(new Error('Connection lost'));
        }
      };

      const ignore = () => undefined;
      for (const { act, pick } of steps) {
        const listed = memoryStore.get().memories.rows ?? [];
        const id = listed[pick % (listed.length || 1)]?.id;
        if (act === 'add') addMemory(client, `text ${pick}`, false).catch(ignore);
        else if (act === 'edit' && id) editMemory(client, id, `edited ${pick}`).catch(ignore);
        else if (act === 'forget' && id) forgetMemory(client, id).catch(ignore);
        else if (act === 'refresh') void refreshMemories(client);
        else if (act === 'forgetAll' && pick < 3) forgetEverything(client).catch(ignore);
        else if (calls.length > 0) finish(pick % calls.length, act);
        await settle();
        noteLists();
      }
      while (calls.length > 0) {
        finish(0, 'answer');
        await settle();
        noteLists();
      }
      const { rows: shown = [], totalItems, error } = memoryStore.get().memories;
      const plain = (all: readonly Memory[]) => all.map(({ id, memory: words }) => `${id} ${words}`).sort();
      // A list that failed says so, and keeps what was there.
      if (error) return;
      expect(plain(shown)).toEqual(plain(held));
      expect(totalItems).toBe(held.length);
    }),
    { numRuns: 300 },
  );
});

it('keeps a forgotten memory away when an older list arrives, and brings it back when it could not be forgotten', async () => {
  const { client, take } = await opened([memory('a'), memory('b')]);
  void refreshMemories(client);
  const older = take('listMemories');
  const forgotten = forgetMemory(client, 'a');
  older.answer({ memories: [memory('a'), memory('b')], totalItems: 2 });
  await settle();
  expect(rows()).toEqual(['b']);

  take('forgetMemory').refuse(new Error('Out of order'));
  await expect(forgotten).rejects.toThrow('Out of order');
  expect(rows()).toEqual(['b', 'a']);
  expect(memoryStore.get().memories.totalItems).toBe(2);
});

it('notes why the backend keeps nothing, and forgets it when it does again', async () => {
  const { client, take } = await opened([memory('a')]);
  void refreshMemories(client);
  take('listMemories').refuse(new ConvexError('Memory is available on paid plans.'));
  await settle();
  expect(memoryStore.get()).toMatchObject({ refusal: 'unpaid', memories: { error: null } });
  void refreshMemories(client);
  take('listMemories').answer({ memories: [], totalItems: 0 });
  await settle();
  expect(memoryStore.get().refusal).toBeNull();
});

it('shows the page of synced chats that was asked for last, and the last one that there is', async () => {
  const { client, take } = await opened([]);
  const page = (number: number, ids: string[], totalPages = 3) => ({
    sources: ids.map((id) => ({ id, title: id, status: 'done' })),
    page: number,
    totalPages,
    totalItems: 41,
  });
  const shown = () => {
    const { page: number, rows: all, loading } = memoryStore.get().sources;
    return [number, all?.map(({ id }) => id), loading];
  };
  void loadSources(client, 2);
  void loadSources(client, 3);
  const [second, third] = [take('listSources'), take('listSources')];
  third.answer(page(3, ['last']));
  await settle();
  second.answer(page(2, ['older']));
  await settle();
  expect(shown()).toEqual([3, ['last'], false]);

  const removed = removeSource(client, 'last');
  take('deleteSource').answer(null);
  await removed;
  take('listSources').answer(page(3, [], 2));
  await settle();
  const again = take('listSources');
  expect(again.args).toEqual({ page: 2 });
  again.answer(page(2, ['x', 'y'], 2));
  await settle();
  expect(shown()).toEqual([2, ['x', 'y'], false]);
});

it('keeps to the page that was just turned to while it looks for changes', async () => {
  const { client, take, calls } = await opened([]);
  void loadSources(client, 2);
  void lookAgain(client);
  take('listSources').answer({ sources: [{ id: 'x', title: 'x' }], page: 2, totalPages: 2, totalItems: 21 });
  await settle();
  expect(memoryStore.get().sources).toMatchObject({ page: 2, loading: false });
  expect(calls.filter(({ name }) => name === 'listSources')).toEqual([]);
});

it('learns from the list whether a change was made before the connection broke', async () => {
  const { client, take } = await opened([memory('a'), memory('b')]);
  const cut = async (call: string, left: Memory[]) => {
    take(call).refuse(new Error('Connection lost while action was in flight'));
    await settle();
    take('listMemories').answer({ memories: left, totalItems: left.length });
  };
  const added = addMemory(client, 'new', false);
  await cut('addMemory', [memory('a'), memory('b'), memory('c', 'new')]);
  await added;
  const edited = editMemory(client, 'c', 'newer');
  await cut('editMemory', [memory('a'), memory('b'), memory('c', 'new')]);
  await expect(edited).rejects.toThrow('Connection lost');
  const forgotten = forgetMemory(client, 'a');
  await cut('forgetMemory', [memory('b'), memory('c', 'new')]);
  await forgotten;

  const all = forgetEverything(client);
  await cut('forgetEverything', []);
  take('listSources').answer({ sources: [], page: 1, totalPages: 0, totalItems: 0 });
  expect(await all).toEqual({ memories: 2, documents: 0 });
});

it('finds what was added over a line that is gone once there is another one', async () => {
  const { client, take, calls, connection } = await opened([]);
  let changed = () => {};
  Object.assign(client, { query: async () => null, subscribeToConnectionState: (listener: () => void) => ((changed = listener), () => {}) });
  const added = addMemory(client, 'new', false);
  connection.isWebSocketConnected = false;
  take('addMemory').refuse(new Error('Connection lost'));
  await settle();
  expect(calls).toEqual([]);
  connection.isWebSocketConnected = true;
  changed();
  await settle();
  take('listMemories').answer({ memories: [memory('a', 'new')], totalItems: 1 });
  await added;
});

it('waits for the list that holds after another change, and not for the one that it has dropped', async () => {
  const { client, take } = await opened([memory('a'), memory('b')]);
  const first = forgetMemory(client, 'a');
  take('forgetMemory').refuse(new Error('Connection lost while action was in flight'));
  await settle();
  const dropped = take('listMemories');
  const second = forgetMemory(client, 'b');
  dropped.answer({ memories: [memory('a'), memory('b')], totalItems: 2 });
  await settle();
  take('forgetMemory').answer(null);
  await second;
  take('listMemories').answer({ memories: [memory('a')], totalItems: 1 });
  await expect(first).rejects.toThrow('Connection lost');
  expect(rows()).toEqual(['a']);
});

it('leaves the next person alone when something of the last one ends late', async () => {
  const { client, take } = await opened([memory('a')]);
  void forgetMemory(client, 'a');
  forgetUser();
  openMemory(client, 'ben');
  take('listMemories').answer({ memories: [memory('z')], totalItems: 1 });
  await settle();
  take('forgetMemory').refuse(new Error('Out of order'));
  await settle();
  expect(rows()).toEqual(['z']);
});
