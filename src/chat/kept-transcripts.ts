import { forgetOnSignOut } from '@/foundation/forget-user';
import {
  deleteKeptFile,
  jsonOf,
  keptFileNames,
  readKeptFile,
  writeKeptCopy,
  writeKeptFile,
} from '@/foundation/kept-files';
import { record } from '@/foundation/readers';
import { hasSealedRows } from '@/locked/locked-rows';
import { shownRows } from '@/message/message';
import { isTerminal } from '@/message/questions';
import type { ServerRow } from '@/message/server-row';
import type { KeptThread } from '@/thread-data/kept-threads';
import { keptAsLocked } from '@/thread-data/locks';

/**
 * Copies of finished threads on this phone, so that a thread shows its messages before the backend has answered. A copy
 * is only ever given to the person who kept it.
 */

/** An older one doesn't count: the copies that it names would make no room for anything else. */
const INDEX = 'transcripts-v2';
const MOST_COPIES = 40;
const MOST_CHARACTERS = 600_000;
/** Replies settle in several updates: one write takes them all. */
const WRITE_DELAY_MS = 600;

interface Entry {
  id: string;
  owner: string;
  keptAt: number;
  /** The copy would have been too large, so there is no file. */
  skipped?: boolean;
}

/** Most recently kept first, as far as this run of the app knows. Read on first use. */
let index: readonly Entry[] | null = null;
const pendingCopies = new Map<string, ReturnType<typeof setTimeout>>();

const FILE_START = 't-';

/** None for a thread id that can't stand in a file's name. */
const fileOf = (threadId: string) => (/^[A-Za-z0-9_-]+$/.test(threadId) ? FILE_START + threadId : undefined);

const copyNames = () => new Set(keptFileNames().filter((name) => name.startsWith(FILE_START)));

/** The first call also clears what an earlier run or another tab has left. */
function entries(): readonly Entry[] {
  if (index) return index;
  index = readIndex();
  const named = new Set(index.map(({ id }) => fileOf(id)));
  for (const name of copyNames()) if (!named.has(name)) deleteKeptFile(name);
  return index;
}

/** Without the copies that made room for something else. */
function readIndex(): readonly Entry[] {
  const stored = readKeptFile(INDEX);
  const names = copyNames();
  const isThere = ({ id, skipped }: Entry) => skipped || names.has(fileOf(id) ?? '');
  return Array.isArray(stored) ? stored.filter(isEntry).filter(isThere) : [];
}

function isEntry(value: unknown): value is Entry {
  const { id, owner, keptAt, skipped } = record(value) ?? {};
  const hasFields = typeof id === 'string' && typeof owner === 'string' && typeof keptAt === 'number';
  return hasFields && (skipped === undefined || typeof skipped === 'boolean');
}

export const isSettled = (rows: readonly ServerRow[]) =>
  rows.every(({ role, status }) => role === 'user' || isTerminal(status));

/** Whether the phone may hold this thread's words: it is listed, and not locked. */
export const mayKeep = (userId: string, threadId: string, rows: readonly ServerRow[]) =>
  keptAsLocked(userId, threadId) === false && !hasSealedRows(rows);

export function keepTranscript(owner: string, threadId: string, rows: readonly ServerRow[]): void {
  if (!fileOf(threadId) || rows.length === 0 || !isSettled(rows)) return;
  clearTimeout(pendingCopies.get(threadId));
  pendingCopies.set(
    threadId,
    setTimeout(() => writeCopy(owner, threadId, rows), WRITE_DELAY_MS),
  );
}

function writeCopy(owner: string, threadId: string, rows: readonly ServerRow[]) {
  pendingCopies.delete(threadId);
  const file = fileOf(threadId);
  const json = jsonOf({ owner, rows });
  if (!file || json === undefined) return;
  const skipped = json.length > MOST_CHARACTERS;
  // Named first: a copy that no index names is taken for a left one.
  changeIndex((all) => [
    { id: threadId, owner, keptAt: Date.now(), ...(skipped && { skipped }) },
    ...all.filter(({ id }) => id !== threadId),
  ]);
  if (skipped) deleteKeptFile(file);
  else writeKeptCopy(file, json);
}

/** Other tabs of a browser change the index, too: it is read anew each time. */
function changeIndex(change: (all: readonly Entry[]) => readonly Entry[]) {
  entries();
  const next = change(readIndex());
  index = next.slice(0, MOST_COPIES);
  writeKeptFile(INDEX, JSON.stringify(index));
  for (const { id } of next.slice(MOST_COPIES)) deleteCopy(id);
}

function deleteCopy(threadId: string) {
  const file = fileOf(threadId);
  if (file) deleteKeptFile(file);
}

const entryOf = (owner: string, threadId: string) =>
  entries().find((entry) => entry.id === threadId && entry.owner === owner);

/** Whether there is a copy, told without reading it. */
export function hasKeptTranscript(owner: string, threadId: string): boolean {
  const entry = entryOf(owner, threadId);
  return entry !== undefined && !entry.skipped && fileOf(threadId) !== undefined;
}

export const keptAt = (owner: string, threadId: string) => entryOf(owner, threadId)?.keptAt;

/** The kept rows as they are shown: copies made ahead of time also hold what the app said on the user's behalf. */
export function keptTranscript(owner: string, threadId: string): readonly ServerRow[] | undefined {
  const file = hasKeptTranscript(owner, threadId) ? fileOf(threadId) : undefined;
  const copy = file === undefined ? null : record(readKeptFile(file));
  const rows = copy?.owner === owner ? copy.rows : undefined;
  return Array.isArray(rows) && rows.every(isRow) ? shownRows(rows) : undefined;
}

function isRow(value: unknown): value is ServerRow {
  const { id, role, content, createdAt } = record(value) ?? {};
  const isMessage = (role === 'user' || role === 'assistant') && typeof content === 'string';
  return isMessage && typeof id === 'string' && typeof createdAt === 'number';
}

/** Forgets the copies of these threads, whoever kept them, whether or not they are known here. */
export function forgetTranscripts(threadIds: readonly string[]): void {
  const gone = new Set(threadIds);
  if (readIndex().some(({ id }) => gone.has(id))) changeIndex((all) => all.filter(({ id }) => !gone.has(id)));
  for (const threadId of threadIds) {
    clearTimeout(pendingCopies.get(threadId));
    pendingCopies.delete(threadId);
    deleteCopy(threadId);
  }
}

/** Forgets the person's copies of threads that are not in their list any more, wherever they were deleted. */
export function forgetUnlisted(owner: string, threads: readonly Pick<KeptThread, 'id'>[]): void {
  const listed = new Set(threads.map(({ id }) => id));
  const gone = entries().filter((entry) => entry.owner === owner && !listed.has(entry.id));
  if (gone.length > 0) forgetTranscripts(gone.map(({ id }) => id));
}

/** Drops what is in memory and what waits to be written. The files are deleted with all other kept ones. */
export function forgetKeptTranscripts(): void {
  for (const timer of pendingCopies.values()) clearTimeout(timer);
  pendingCopies.clear();
  index = null;
}

forgetOnSignOut('kept transcripts', forgetKeptTranscripts);
