import { useConvex } from 'convex/react';
import { useEffect, useLayoutEffect, useRef } from 'react';

import { forgetsWithLock } from '@/app-state/closing-with-lock';
import { useSteadyCallback } from '@/platform/steady-callback';
import { isLockedThread } from '@/thread-data/kept-threads';

import type { Draft } from './draft';
import { draftPlace, giveBack } from './returned-drafts';

/** The composer keeps its words whatever chat comes next. Those written in a locked thread stay there, behind its lock. */
export function useLockedWords(draft: Draft, threadId: string | null): void {
  const client = useConvex();

  /** What the person `brought` there goes on with them, if it still stands below the others as they came back. */
  const leaveIn = (locked: string, brought = '') => {
    const { text } = draft.get();
    const along = brought && text.endsWith(`\n${brought}`) ? brought : '';
    const left = along ? text.slice(0, -along.length - 1) : text;
    if (left.trim() === '') return;
    draft.replace(along, along.length);
    giveBack(draftPlace({ threadId: locked }), { text: left, files: [] });
  };

  const putAway = useSteadyCallback((shut: string) => {
    if (shut === threadId) leaveIn(shut);
  });
  useEffect(() => forgetsWithLock(putAway), [putAway]);

  /** The open thread, and the words that the person brought there. */
  const arrival = useRef({ threadId, brought: '' });
  const arrive = useSteadyCallback(() => {
    const { threadId: left, brought } = arrival.current;
    const isWrittenThere = left !== threadId && draft.get().text !== brought;
    if (left !== null && isWrittenThere && isLockedThread(client, left)) leaveIn(left, brought);
    arrival.current = { threadId, brought: draft.get().text };
  });
  useLayoutEffect(arrive, [arrive, threadId]);
}
