import { useEffect, useState } from 'react';

import { fail, finish } from '@/foundation/haptics';
import { useSteadyCallback } from '@/platform/steady-callback';
import { isTerminal } from '@/message/questions';
import { lastReplyRow } from '@/thread-data/drawn-rows';
import type { DrawnRow } from '@/thread-data/merge-rows';

/**
 * Gives a cue when the latest reply fails. Gives what is to be told, with a row's key, when a reply has played out: that
 * is when a complete one gets its cue.
 */
export function useReplyHaptics(rows: readonly DrawnRow[], isVisible: boolean): (key: string) => void {
  const [watch] = useState(createReplyWatch);
  const last = lastReplyRow(rows);
  const key = last?.key;
  const status = last?.message.status;

  const note = useSteadyCallback(() => {
    if (key !== undefined && watch.fails(key, status) && isVisible) fail();
  });
  useEffect(() => note(), [key, note, status]);

  // Every row holds it.
  return useSteadyCallback((finished: string) => {
    if (watch.ends(finished) && isVisible) finish();
  });
}

/** Only a reply that was seen running gets a cue. */
export function createReplyWatch() {
  let running: string | null = null;
  const ends = (key: string) => {
    if (running !== key) return false;
    running = null;
    return true;
  };
  return {
    ends,
    /** Takes the state of the latest reply. True when it has just failed. */
    fails(key: string, status: string | undefined) {
      if (!isTerminal(status)) running = key;
      return isTerminal(status) && status !== 'complete' && ends(key) && status === 'error';
    },
  };
}
