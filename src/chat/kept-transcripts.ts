import { forgetOnSignOut } from '@/foundation/forget-user';
import { deleteKeptFile, readKeptFile, writeKeptFile } from '@/foundation/kept-files';
import { record } from '@/foundation/readers';
import { hasSealedRows } from '@/locked/locked-rows';
import { shownRows } from '@/message/message';
import { isTerminal } from '@/message/questions';
import type { ServerRow } from '@/message/server-row';
import { listedThread, type KeptThread } from '@/thread-data/kept-threads';

/**
 * Copies of finished threads on this phone, so that a thread shows its messages before the backend has answered. A copy
 * is only ever given to the person who kept it.
 */
const INDEX = 'transcripts';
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

/** Most recently kept first. Read on first use. */
let index: Entry[] | null = null;
let indexTimer: ReturnType<typeof setTimeout> | undefined;
const pendingCopies = new Map<string, ReturnType<typeof setTimeout>>();

/** None for a thread id that can't stand in a file's name. */
const fileOf = (threadId: string) => (/^[A-Za-z0-9_-]+$/.test(threadId) ? `t-${threadId}` : undefined);

const entries = () => (index ??= readIndex());

function readIndex(): Entry[] {
  const stored = readKeptFile(INDEX);
  return Array.isArray(stored) ? stored.filter(isEntry) : [];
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
  listedThread(userId, threadId)?.locked === false && !hasSealedRows(rows);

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
  if (skipped) deleteKeptFile(file);
  else writeKeptFile(file, json);
  const others = entries().filter(({ id }) => id !== threadId);
  changeIndex([{ id: threadId, owner, keptAt: Date.now(), ...(skipped && { skipped }) }, ...others]);
}

function jsonOf(value: unknown): string | undefined {
  try {
    return JSON.stringify(value);
  } catch {
    return undefined;
  }
}

function changeIndex(next: Entry[]) {
  index = next.slice(0, MOST_COPIES);
  for (const { id } of next.slice(MOST_COPIES)) deleteCopy(id);
  clearTimeout(indexTimer);
  indexTimer = setTimeout(() => writeKeptFile(INDEX, JSON.stringify(index)), WRITE_DELAY_MS);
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

/** Forgets the copy of a thread, whoever kept it: the thread is gone or locked. */
export function forgetTranscript(threadId: string): void {
  clearTimeout(pendingCopies.get(threadId));
  pendingCopies.delete(threadId);
  const others = entries().filter(({ id }) => id !== threadId);
  if (others.length === entries().length) return;
  deleteCopy(threadId);
  changeIndex(others);
}

/** Forgets the person's copies of threads that are not in their list any more, wherever they were deleted. */
export function forgetUnlisted(owner: string, threads: readonly Pick<KeptThread, 'id'>[]): void {
  const listed = new Set(threads.map(({ id }) => id));
  const gone = entries().filter((entry) => entry.owner === owner && !listed.has(entry.id));
  for (const { id } of gone) forgetTranscript(id);
}

/** Drops what is in memory and what waits to be written. The files are deleted with all other kept ones. */
export function forgetKeptTranscripts(): void {
  for (const timer of pendingCopies.values()) clearTimeout(timer);
  pendingCopies.clear();
  clearTimeout(indexTimer);
  index = null;
}

forgetOnSignOut('kept transcripts', forgetKeptTranscripts);
