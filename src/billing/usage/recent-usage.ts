/*
 * Follows the person's last requests through a live query and turns each answer into a ledger:
 * loading while it is undefined, ready with rows when it is an array, and failed for anything
 * else, an Error included.
 */
import { useMemo } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { query } from '@/foundation/backend/reference';

import { MOST_ROWS, readUsageRows, type UsageRow } from './usage-row';

export type Ledger = { status: 'loading' | 'failed' } | { status: 'ready'; rows: readonly UsageRow[] };

const recentUsage = query<{ limit: number }>('messages:recentUsage');
const ARGS = { limit: MOST_ROWS };

/** What the person's last requests cost, in the backend's order. */
export function useRecentUsage(): Ledger {
  const answer: unknown = useLiveQuery(recentUsage, ARGS);
  return useMemo(() => {
    if (answer === undefined) return { status: 'loading' };
    return Array.isArray(answer) ? { status: 'ready', rows: readUsageRows(answer) } : { status: 'failed' };
  }, [answer]);
}

/**
 * One shared array, so that what depends on the rows sees no change between renders while there
 * are none.
 */
const NO_ROWS: readonly UsageRow[] = [];

export const rowsOf = (ledger: Ledger): readonly UsageRow[] => (ledger.status === 'ready' ? ledger.rows : NO_ROWS);
