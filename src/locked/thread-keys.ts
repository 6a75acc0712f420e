import { tellShut } from '@/app-state/closing-with-lock';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore, useStorePart } from '@/foundation/store';
import { appState } from '@/platform/app-state';

/**
 * A locked thread is open on this phone while its key is held here. Keys stay in memory and go when they have not been
 * used for a while.
 */
const IDLE_MS = 30 * 60_000;
const SWEEP_MS = 60_000;
const MOST_PLAINTEXTS = 2000;

interface HeldKey {
  key: Uint8Array;
  usedAt: number;
}

const held = new Map<string, HeldKey>();
const openThreads = createStore<ReadonlySet<string>>(new Set());
/** The plain texts of sealed ones, so that each is opened once. */
const plaintexts = new Map<string, string>();

let stopSweeping: (() => void) | null = null;

export function holdKey(threadId: string, key: Uint8Array): void {
  held.set(threadId, { key, usedAt: Date.now() });
  stopSweeping ??= startSweeping();
  publish();
}

/** Reading a key counts as using it. Merely following an open thread doesn't. */
export function readKey(threadId: string): Uint8Array | undefined {
  const entry = held.get(threadId);
  if (entry) entry.usedAt = Date.now();
  return entry?.key;
}

/** The thread has no lock any more, or has got none. */
export const forgetKey = (threadId: string) => forgetKeys([threadId]);

/** Nothing that was written in these threads stays readable. */
export function shutLocks(threadIds: string[]): void {
  forgetKeys(threadIds);
  threadIds.forEach(tellShut);
}

export function forgetAllKeys(): void {
  plaintexts.clear();
  shutLocks([...held.keys()]);
}

export const isThreadOpen = (threadId: string) => held.has(threadId);

export const useOpenThreads = () => useStore(openThreads);

export const useIsThreadOpen = (threadId: string | null) =>
  useStorePart(openThreads, (open) => threadId !== null && open.has(threadId));

export const readPlaintext = (sealed: string) => plaintexts.get(sealed);

export function rememberPlaintext(sealed: string, plain: string): void {
  if (plaintexts.size >= MOST_PLAINTEXTS) plaintexts.clear();
  plaintexts.set(sealed, plain);
}

function forgetKeys(threadIds: string[]) {
  const gone = threadIds.filter((threadId) => held.delete(threadId));
  if (gone.length === 0) return;
  if (held.size === 0) {
    stopSweeping?.();
    stopSweeping = null;
  }
  // No plain text of a closed thread stays in memory.
  plaintexts.clear();
  publish();
}

const publish = () => openThreads.set(new Set(held.keys()));

function sweep() {
  const cutOff = Date.now() - IDLE_MS;
  shutLocks([...held].filter(([, { usedAt }]) => usedAt <= cutOff).map(([threadId]) => threadId));
}

/** Timers may rest while the app is behind, so its return sweeps too. */
function startSweeping() {
  const timer = setInterval(sweep, SWEEP_MS);
  const unsubscribe = appState.subscribe((state) => {
    if (state === 'active') sweep();
  });
  return () => {
    clearInterval(timer);
    unsubscribe();
  };
}

forgetOnSignOut('keys of locked threads', forgetAllKeys);
