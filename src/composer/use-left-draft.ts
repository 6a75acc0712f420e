import { useLayoutEffect } from 'react';

import { leavesByChoice } from '@/auth/leave-account';
import { signedInUserId } from '@/auth/signed-in-user';
import { useSteadyCallback } from '@/platform/steady-callback';
import { leaveBehind } from '@/thread-data/outbox';

/** What is half written when a session ends by itself is there again when its person has signed in. */
export function useLeftDraft(read: () => Parameters<typeof leaveBehind>[1] | null): void {
  const keep = useSteadyCallback((owner: string) => {
    const entry = read();
    if (entry) leaveBehind(owner, entry);
  });
  useLayoutEffect(() => {
    const owner = signedInUserId();
    return () => {
      if (owner !== undefined && signedInUserId() !== owner && !leavesByChoice()) keep(owner);
    };
  }, [keep]);
}
