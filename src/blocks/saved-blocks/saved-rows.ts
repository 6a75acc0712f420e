import { createFollowers } from '@/foundation/followers';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { number, record } from '@/foundation/readers';

import { sameValue, type UiValue } from '../ui-values';

/** What people set in the interactive blocks of replies, as the backend saved it, for the threads used last. */

/** One control of a block. */
export interface SavedRow {
  messageId: string;
  /** Where the block begins in its reply's text. */
  block: number;
  control: string;
  value: UiValue;
}

/** A block's values by control id. */
export type SavedValues = ReadonlyMap<string, UiValue>;

interface HeldThread {
  rows: readonly SavedRow[];
  blocks: ReadonlyMap<string, SavedValues>;
  /** Its words must not be written to the phone. */
  isLocked: boolean;
}

const MOST_THREADS = 30;
const MOST_KEPT_ROWS = 400;
const MOST_REFUSED = 200;

const NO_VALUES: SavedValues = new Map();

/** The thread used last at the end. */
const threads = new Map<string, HeldThread>();
const blocks = new Map<string, SavedValues>();
const followers = createFollowers();
/** Threads whose saved rows can't be read: nothing is saved there. */
const refused = new Set<string>();

/** Names a block, for its saved values as for those set on this phone. */
export const savedRef = (messageId: string, block: number) => `${messageId}:${block}`;

/** The same map until the block's values change. */
export const readSaved = (block: string | null): SavedValues => (block !== null && blocks.get(block)) || NO_VALUES;

export const subscribeSaved = (block: string | null, listener: () => void): (() => void) =>
  block === null ? () => {} : followers.follow(block, listener);

export const savedRowsOf = (threadId: string) => threads.get(threadId)?.rows;

export const savesRefused = (threadId: string) => refused.has(threadId);

export function noteSavedRefused(threadId: string): void {
  if (refused.size >= MOST_REFUSED) refused.clear();
  refused.add(threadId);
}

export function publishSaved(threadId: string, rows: readonly SavedRow[], isLocked = false): void {
  refused.delete(threadId);
  const changed = hold(threadId, rows, isLocked);
  for (const oldest of threads.keys()) {
    if (threads.size <= MOST_THREADS) break;
    changed.push(...letGo(oldest));
  }
  tell(changed);
}

/** What the phone keeps: pairs of a thread id and its rows, the thread used last at the end. */
export const snapshotSaved = (): [threadId: string, rows: readonly SavedRow[]][] =>
  [...threads]
    .filter(([, { rows, isLocked }]) => !isLocked && rows.length > 0 && rows.length <= MOST_KEPT_ROWS)
    .map(([threadId, { rows }]) => [threadId, rows]);

/** Takes up what the phone kept. Rows that the backend has given since then stay. */
export function seedSaved(kept: unknown): void {
  if (!Array.isArray(kept)) return;
  const changed: string[] = [];
  for (const entry of kept.slice(-MOST_THREADS)) {
    const [threadId, rows] = Array.isArray(entry) ? entry : [];
    if (typeof threadId !== 'string' || !Array.isArray(rows) || threads.has(threadId)) continue;
    changed.push(...hold(threadId, rows.filter(isSavedRow), false));
  }
  tell(changed);
}

export function forgetAllSaved(): void {
  const held = [...blocks.keys()];
  threads.clear();
  blocks.clear();
  refused.clear();
  tell(held);
}

forgetOnSignOut('saved values of blocks', forgetAllSaved);

function isSavedRow(value: unknown): value is SavedRow {
  const fields = record(value) ?? {};
  const isNamed = typeof fields.messageId === 'string' && typeof fields.control === 'string';
  return isNamed && number(fields.block) !== undefined && fields.value !== undefined;
}

/** Takes a thread's rows in place of its former ones. Gives the blocks whose values changed. */
function hold(threadId: string, rows: readonly SavedRow[], isLocked: boolean): string[] {
  const former = threads.get(threadId)?.blocks ?? new Map<string, SavedValues>();
  const next = new Map<string, Map<string, UiValue>>();
  for (const { messageId, block, control, value } of rows) {
    const ref = savedRef(messageId, block);
    next.set(ref, (next.get(ref) ?? new Map<string, UiValue>()).set(control, value));
  }
  threads.delete(threadId);
  threads.set(threadId, { rows, blocks: next, isLocked });

  const changed = [...new Set([...former.keys(), ...next.keys()])].filter(
    (ref) => !sameValues(former.get(ref), next.get(ref)),
  );
  for (const ref of changed) {
    const values = next.get(ref);
    if (values) blocks.set(ref, values);
    else blocks.delete(ref);
  }
  return changed;
}

function letGo(threadId: string): string[] {
  const gone = [...(threads.get(threadId)?.blocks.keys() ?? [])];
  threads.delete(threadId);
  for (const ref of gone) blocks.delete(ref);
  return gone;
}

function sameValues(one: SavedValues = NO_VALUES, other: SavedValues = NO_VALUES): boolean {
  return one.size === other.size && [...one].every(([id, value]) => other.has(id) && sameValue(value, other.get(id)));
}

function tell(changed: readonly string[]) {
  for (const block of changed) followers.tell(block);
}
