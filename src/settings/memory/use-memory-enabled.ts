import { useConvex } from 'convex/react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { run } from '@/foundation/backend/run';
import { flag, record } from '@/foundation/readers';

import { memoryApi } from './memory-api';

const FAILED = "Couldn't load this setting. Try again in a moment.";

/** Whether the assistant uses memory at all. Absent until that is known. */
export function useMemoryEnabled() {
  const client = useConvex();
  const answer = useLiveQuery(memoryApi.getSettings, {});
  const hasFailed = answer instanceof Error;
  const setEnabled = (enabled: boolean) =>
    run(
      "Couldn't update memory",
      client.mutation(
        memoryApi.setEnabled,
        { enabled },
        { optimisticUpdate: (store) => store.setQuery(memoryApi.getSettings, {}, { enabled }) },
      ),
    );
  return { enabled: hasFailed ? undefined : flag(record(answer)?.enabled), error: hasFailed ? FAILED : null, setEnabled };
}
