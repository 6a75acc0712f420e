import { useMemo, useState } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { threadApi } from '@/foundation/backend/thread-api';
import { jsonEqual } from '@/foundation/json-equal';
import { toChatMessage } from '@/message/message';
import type { ServerRow } from '@/message/server-row';

import { collectThreadFiles, countThreadFiles, type ThreadFiles } from './thread-files';

interface Gathered {
  files: ThreadFiles;
  count: number;
}

type ThreadFilesState =
  | { state: 'loading' }
  | { state: 'error'; error: Error }
  /** Its messages are sealed. */
  | { state: 'locked' }
  | ({ state: 'ready' } & Gathered);

function gather(answer: unknown): Gathered | 'locked' | null {
  if (!Array.isArray(answer)) return null;
  const rows = answer as ServerRow[];
  if (rows.some(({ sealed }) => sealed)) return 'locked';
  const files = collectThreadFiles(rows.map((row) => toChatMessage(row)));
  return { files, count: countThreadFiles(files) };
}

function stateOf(held: Gathered | 'locked' | null, error: Error | null): ThreadFilesState {
  if (error) return { state: 'error', error };
  if (!held) return { state: 'loading' };
  return held === 'locked' ? { state: 'locked' } : { state: 'ready', ...held };
}

/** Follows a thread's files. While a reply grows they stay the same objects, and nothing that shows them is drawn again. */
export function useThreadFiles(threadId: string): ThreadFilesState {
  const answer = useLiveQuery(threadApi.messages.listForThread, { threadId }) as unknown;
  const gathered = useMemo(() => gather(answer), [answer]);
  const [held, setHeld] = useState(gathered);
  if (gathered && gathered !== held && !jsonEqual(gathered, held)) setHeld(gathered);
  const error = answer instanceof Error ? answer : null;
  return useMemo(() => stateOf(held, error), [held, error]);
}
