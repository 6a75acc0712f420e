import type { ConvexReactClient } from 'convex/react';

import { removeWithWords } from '@/app-state/begun-words';
import { describeConvexError, isCutOff } from '@/foundation/backend/errors';
import { LostLine, onLine, upToDate } from '@/foundation/backend/line';
import { waitFor } from '@/foundation/calling-off';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { keepEqual } from '@/foundation/keep-equal';
import { number, record, text } from '@/foundation/readers';
import { createStore, useStorePart, type Store } from '@/foundation/store';

import { createListFetch } from './list-fetch';
import {
  memoryApi,
  memoryRefusalOf,
  readMemory,
  readSource,
  type Memory,
  type MemoryRefusal,
  type MemorySource,
} from './memory-api';

type Client = Pick<ConvexReactClient, 'action' | 'query' | 'connectionState' | 'subscribeToConnectionState'>;

export interface Memories {
  /** Absent before the first answer. */
  rows?: readonly Memory[];
  totalItems: number;
  error: string | null;
}

/** One page of the synced chats. */
interface MemorySources {
  rows?: readonly MemorySource[];
  page: number;
  totalPages: number;
  totalItems: number;
  loading: boolean;
  error: string | null;
}

interface MemoryState {
  /** The id of the person whose memories these are. */
  owner: string | null;
  refusal: MemoryRefusal | null;
  memories: Memories;
  sources: MemorySources;
}

const NO_SOURCES: MemorySources = { page: 1, totalPages: 0, totalItems: 0, loading: false, error: null };
const nothingOf = (owner: string | null): MemoryState => ({
  owner,
  refusal: null,
  memories: { totalItems: 0, error: null },
  sources: NO_SOURCES,
});

const state = createStore(nothingOf(null));
export const memoryStore: Pick<Store<MemoryState>, 'get' | 'subscribe'> = state;

const newFetches = () => ({ memories: createListFetch(), sources: createListFetch() });
/** One person's: what was begun for somebody who has left never ends. */
let fetches = newFetches();

function belongTo(owner: string | null) {
  fetches = newFetches();
  state.set(nothingOf(owner));
}
forgetOnSignOut('memories', () => belongTo(null));

const setMemories = (update: (memories: Memories) => Memories) =>
  state.set((current) => ({ ...current, memories: update(current.memories) }));
const setSources = (update: (sources: MemorySources) => MemorySources) =>
  state.set((current) => ({ ...current, sources: update(current.sources) }));
const replaceRow = (id: string, update: (row: Memory) => Memory) =>
  setMemories((memories) => ({ ...memories, rows: memories.rows?.map((row) => (row.id === id ? update(row) : row)) }));

/** Notes a refusal, and says whether the error was one. */
function turnedAway(error: unknown): boolean {
  const refusal = memoryRefusalOf(error);
  if (refusal) state.set((current) => ({ ...current, refusal }));
  return refusal !== undefined;
}

/** Fills the store for a person, and brings it up to date. */
export function openMemory(client: Client, userId: string): void {
  if (state.get().owner !== userId) belongTo(userId);
  void refreshMemory(client);
}

/** A page that the person has just turned to is what they want to see, also when it isn't there yet. */
const wantedPage = () => fetches.sources.page() ?? state.get().sources.page;

export const refreshMemory = (client: Client) =>
  Promise.all([refreshMemories(client), loadSources(client, wantedPage())]);

/** The same, while the person reads on and may turn the page. */
export const lookAgain = (client: Client) => Promise.all([refreshMemories(client), fetchSources(client, wantedPage())]);

const listOf = <Row>(raw: unknown, read: (row: unknown) => Row | undefined): Row[] =>
  Array.isArray(raw) ? raw.map(read).filter((row) => row !== undefined) : [];

export const refreshMemories = (client: Client): Promise<void> =>
  fetches.memories.start(1, async (isCurrent) => {
    try {
      const answer = record(await client.action(memoryApi.list, {}));
      if (!isCurrent()) return;
      const rows = listOf(answer?.memories, readMemory);
      const memories = { rows, totalItems: number(answer?.totalItems) ?? rows.length, error: null };
      state.set((current) => ({ ...current, refusal: null, memories: keepEqual(current.memories, memories) }));
    } catch (error) {
      if (!isCurrent() || turnedAway(error)) return;
      setMemories((memories) => ({ ...memories, rows: memories.rows ?? [], error: describeConvexError(error) }));
    }
  });

export function loadSources(client: Client, page: number): Promise<void> {
  setSources((sources) => (sources.loading ? sources : { ...sources, loading: true }));
  return fetchSources(client, page);
}

const fetchSources = (client: Client, page: number): Promise<void> =>
  fetches.sources.start(page, async (isCurrent) => {
    const ask = async (wanted: number) => {
      const answer = record(await client.action(memoryApi.listSources, { page: wanted }));
      const rows = listOf(answer?.sources, readSource);
      const totalItems = number(answer?.totalItems) ?? rows.length;
      return { rows, page: number(answer?.page) ?? wanted, totalPages: number(answer?.totalPages) ?? 0, totalItems };
    };
    try {
      let found = await ask(page);
      const isBeyond = found.rows.length === 0 && found.totalPages >= 1 && page > found.totalPages;
      if (isCurrent() && isBeyond) found = await ask(found.totalPages);
      if (isCurrent()) setSources((sources) => keepEqual(sources, { ...found, loading: false, error: null }));
    } catch (error) {
      if (!isCurrent()) return;
      const problem = turnedAway(error) ? null : describeConvexError(error);
      setSources((sources) => ({ ...sources, rows: sources.rows ?? [], loading: false, error: problem }));
    }
  });

interface Change<Result> {
  done?: (result: Result) => unknown;
  /** Takes back what the phone shows already. */
  undo?: () => void;
  reload: () => Promise<void>;
  /** Whether the list that was just read has the change. */
  isIn: () => boolean;
}

/** Changes a list. When the connection breaks during the call, the list is read anew to learn whether it was done. */
async function change<Result>(
  kind: 'memories' | 'sources',
  call: () => Promise<Result>,
  { done, undo, reload, isIn }: Change<Result>,
): Promise<void> {
  try {
    const result = await fetches[kind].change(call);
    await done?.(result);
  } catch (error) {
    if (isCutOff(error)) {
      await reload();
      if (!state.get()[kind].error) {
        if (isIn()) return;
        throw error;
      }
    }
    undo?.();
    if (!turnedAway(error)) void reload();
    throw error;
  }
}

const rowsNow = () => state.get().memories.rows ?? [];

/** The person waits for what they have pressed, so not for ever. */
const PATIENCE_MS = 60_000;

const lineReturns = (client: Client) =>
  waitFor(upToDate(client), undefined, { ms: PATIENCE_MS, error: () => new LostLine(true) }).catch(() => {});

export function addMemory(client: Client, content: string, isStatic: boolean): Promise<void> {
  // Whoever can't be told that it was added adds it twice.
  const reload = () => lineReturns(client).then(() => refreshMemories(client));
  const before = new Set(rowsNow().map(({ id }) => id));
  return change('memories', () => client.action(memoryApi.add, { content, isStatic }), {
    reload,
    done(answer) {
      const added = readMemory(answer);
      if (!added) return reload();
      setMemories(({ rows = [], totalItems, error }) => ({
        rows: [added, ...rows.filter(({ id }) => id !== added.id)],
        totalItems: totalItems + 1,
        error,
      }));
    },
    isIn: () => rowsNow().some((row) => row.memory === content && !before.has(row.id)),
  });
}

export function editMemory(client: Client, id: string, content: string): Promise<void> {
  const kept = state.get().memories.rows?.find((row) => row.id === id);
  replaceRow(id, (row) => ({ ...row, memory: content }));
  const reload = () => refreshMemories(client);
  return change('memories', () => client.action(memoryApi.edit, { id, content }), {
    reload,
    done(answer) {
      const edited = readMemory(answer);
      if (edited) replaceRow(id, (row) => ({ ...row, ...edited, isStatic: row.isStatic }));
      else void reload();
    },
    undo: () => kept && replaceRow(id, () => kept),
    isIn: () => rowsNow().some((row) => row.id === id && row.memory === content),
  });
}

export const forgetMemory = (client: Client, id: string): Promise<void> =>
  removeWithWords([id], () => onLine(client, () => forgetNow(client, id)));

function forgetNow(client: Client, id: string): Promise<void> {
  const kept = state.get().memories.rows?.find((row) => row.id === id);
  if (kept) {
    setMemories(({ rows, totalItems, error }) => ({
      rows: rows?.filter((row) => row.id !== id),
      totalItems: Math.max(0, totalItems - 1),
      error,
    }));
  }
  return change('memories', () => client.action(memoryApi.forget, { id }), {
    reload: () => refreshMemories(client),
    undo: () =>
      setMemories((memories) => {
        const { rows = [], totalItems } = memories;
        if (!kept || rows.some((row) => row.id === id)) return memories;
        return { ...memories, rows: [...rows, kept], totalItems: totalItems + 1 };
      }),
    isIn: () => rowsNow().every((row) => row.id !== id),
  });
}

export const removeSource = (client: Client, id: string): Promise<void> =>
  onLine(client, () => removeSourceNow(client, id));

function removeSourceNow(client: Client, id: string): Promise<void> {
  const { page, rows: before = [] } = state.get().sources;
  const index = before.findIndex((row) => row.id === id);
  const kept = before[index];
  if (kept) {
    setSources((sources) => ({
      ...sources,
      rows: sources.rows?.filter((row) => row.id !== id),
      totalItems: Math.max(0, sources.totalItems - 1),
    }));
  }
  return change('sources', () => client.action(memoryApi.deleteSource, { id }), {
    reload: () => loadSources(client, wantedPage()),
    done() {
      const { rows, totalItems, page: shown } = state.get().sources;
      if (rows?.length === 0 && totalItems > 0) void loadSources(client, shown);
    },
    undo: () =>
      setSources((sources) => {
        const { rows = [], totalItems } = sources;
        if (!kept || sources.page !== page || rows.some((row) => row.id === id)) return sources;
        return { ...sources, rows: [...rows.slice(0, index), kept, ...rows.slice(index)], totalItems: totalItems + 1 };
      }),
    isIn: () => state.get().sources.rows?.every((row) => row.id !== id) ?? false,
  });
}

interface Deleted {
  memories: number;
  documents: number;
}

/** Gives how much was deleted. */
export const forgetEverything = (client: Client): Promise<Deleted> =>
  onLine(client, () => forgetEverythingNow(client));

async function forgetEverythingNow(client: Client): Promise<Deleted> {
  const before = state.get();
  try {
    const call = () => client.action(memoryApi.forgetEverything, {});
    const answer = record(await fetches.memories.change(() => fetches.sources.change(call)));
    setMemories(() => ({ rows: [], totalItems: 0, error: null }));
    setSources(() => ({ ...NO_SOURCES, rows: [] }));
    return { memories: number(answer?.memories) ?? 0, documents: number(answer?.documents) ?? 0 };
  } catch (error) {
    if (turnedAway(error)) throw error;
    const reloaded = refreshMemory(client);
    if (!isCutOff(error)) throw error;
    await reloaded;
    const { memories, sources } = state.get();
    const isAllGone = [memories, sources].every(({ rows, totalItems, error: problem }) => !rows?.length && !totalItems && !problem);
    if (!isAllGone) throw error;
    return { memories: before.memories.totalItems, documents: before.sources.totalItems };
  }
}

type SyncStart = { started: true } | { started: false; reason?: string };

/** Has the person's past chats read into memory. */
export async function startSync(client: Client): Promise<SyncStart> {
  try {
    const answer = record(await client.action(memoryApi.startSync, {}));
    if (answer?.started === true) return { started: true };
    const reason = text(answer?.reason);
    if (reason === 'paid') state.set((current) => ({ ...current, refusal: 'unpaid' }));
    return { started: false, reason };
  } catch (error) {
    turnedAway(error);
    throw error;
  }
}

export const useMemories = () => useStorePart(state, ({ memories }) => memories);
export const useMemorySources = () => useStorePart(state, ({ sources }) => sources);
export const useMemoryRefusal = () => useStorePart(state, ({ refusal }) => refusal);
