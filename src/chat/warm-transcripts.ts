import type { ConvexReactClient } from 'convex/react';

import { takeSavedRows } from '@/blocks/saved-blocks/kept-cache';
import { upToDate } from '@/foundation/backend/line';
import { threadApi } from '@/foundation/backend/thread-api';
import type { ServerRow } from '@/message/server-row';
import { appState } from '@/platform/app-state';
import type { KeptThread } from '@/thread-data/kept-threads';

import { keepTranscript, keptAt, mayKeep } from './kept-transcripts';

const MOST_THREADS = 6;
/** What the person opens first comes before this. */
const DELAY_MS = 2500;
const SPACING_MS = 5 * 60_000;

/**
 * Fetches the threads used last whose copies on this phone are out of date: once now, and again when the app comes back
 * after a while. Gives what stops it.
 */
export function warmTranscripts(
  client: ConvexReactClient,
  userId: string,
  threads: () => readonly KeptThread[],
): () => void {
  let isStopped = false;
  let lastPass = -Infinity;
  let due: ReturnType<typeof setTimeout> | undefined;

  const pass = async () => {
    due = undefined;
    lastPass = Date.now();
    for (const { id } of outOfDate(userId, threads())) {
      if (isStopped) return;
      await warm(id).catch(() => {});
    }
  };

  async function warm(threadId: string) {
    await upToDate(client);
    const [rows, saved] = await Promise.all([
      client.query(threadApi.messages.listForThread, { threadId }) as Promise<ServerRow[]>,
      client.query(threadApi.uiState.listForThread, { threadId }).catch(() => null),
    ]);
    if (isStopped || !mayKeep(userId, threadId, rows)) return;
    keepTranscript(userId, threadId, rows);
    if (Array.isArray(saved)) takeSavedRows(userId, threadId, saved);
  }

  const schedule = () => (due = setTimeout(() => void pass(), DELAY_MS));
  schedule();
  const unsubscribe = appState.subscribe((state) => {
    if (state === 'active' && due === undefined && Date.now() - lastPass >= SPACING_MS) schedule();
  });
  return () => {
    isStopped = true;
    clearTimeout(due);
    unsubscribe();
  };
}

const outOfDate = (userId: string, threads: readonly KeptThread[]) =>
  threads
    .filter(({ locked }) => !locked)
    .sort((one, other) => other.updatedAt - one.updatedAt)
    .slice(0, MOST_THREADS)
    .filter(({ id, updatedAt }) => (keptAt(userId, id) ?? 0) < updatedAt);
