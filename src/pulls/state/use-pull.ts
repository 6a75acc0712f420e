import { useEffect, useMemo } from 'react';

import { useStore } from '@/foundation/store';

import type { CardRef } from '../records/calls';
import { followPull, type PullDeeds, type PullFacts } from './follow-pull';
import type { PullConnection } from './pull-connection';

/** All that a sheet and its tabs know about their pull request, and what they can do to it. */
export interface PullState extends PullFacts, PullDeeds {
  ref: CardRef;
}

/** Follows a pull request. Another connection or another `ref` object begins anew. */
export function usePull({ connection }: PullConnection, ref: CardRef): PullState {
  const pull = useMemo(() => followPull(connection, ref), [connection, ref]);
  useEffect(() => pull.start(), [pull]);
  const facts = useStore(pull.facts);
  return useMemo(() => {
    const { refresh, run, more, leaveThread } = pull;
    return { ...facts, ref, refresh, run, more, leaveThread };
  }, [facts, pull, ref]);
}
