import { useConvex } from 'convex/react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { run } from '@/foundation/backend/run';
import { createWish } from '@/foundation/backend/wishes';
import { flag, record } from '@/foundation/readers';

import { memoryApi } from './memory-api';

const FAILED = "Couldn't load this setting. Try again in a moment.";
const NOT_SAVED = "Couldn't update memory";

const enabledIn = (answer: unknown) => flag(record(answer)?.enabled);

const wishEnabled = createWish<{ enabled: boolean }, unknown>({
  name: 'memory',
  failed: NOT_SAVED,
  send: (client, args) => client.mutation(memoryApi.setEnabled, args),
  query: memoryApi.getSettings,
  read: enabledIn,
  show: (answer, { enabled }) => ({ ...record(answer), enabled }),
});

/** Whether the assistant uses memory at all. Absent until that is known. */
export function useMemoryEnabled() {
  const client = useConvex();
  const answer = useLiveQuery(memoryApi.getSettings, {});
  const hasFailed = answer instanceof Error;
  const setEnabled = (enabled: boolean) => run(NOT_SAVED, wishEnabled(client, { enabled }));
  return { enabled: hasFailed ? undefined : enabledIn(answer), error: hasFailed ? FAILED : null, setEnabled };
}
