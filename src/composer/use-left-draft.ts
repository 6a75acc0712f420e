import { useLayoutEffect } from 'react';

import { leavesByChoice } from '@/auth/leave-account';
import { signedInUserId } from '@/auth/signed-in-user';
import { appState } from '@/platform/app-state';
import { useSteadyCallback } from '@/platform/steady-callback';
import { keepBehind, leaveBehind } from '@/thread-data/outbox';

/**
 * What is half written is there again at the next start when the system has ended the app behind others, as phones do, and
 * when its person signs in again after a session that ended by itself.
 */
export function useLeftDraft(read: () => Parameters<typeof leaveBehind>[1] | null): void {
  const readNow = useSteadyCallback(read);
  useLayoutEffect(() => {
    const owner = signedInUserId();
    let forget = () => {};
    const stopFollowing = appState.subscribe((state) => {
      forget();
      const entry = state === 'active' ? null : readNow();
      forget = entry ? keepBehind(entry) : () => {};
    });
    return () => {
      stopFollowing();
      forget();
      const entry = owner !== undefined && signedInUserId() !== owner && !leavesByChoice() ? readNow() : null;
      if (entry) leaveBehind(owner!, entry);
    };
  }, [readNow]);
}
