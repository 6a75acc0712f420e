import { useConvex } from 'convex/react';
import { useState } from 'react';

import { fail, succeed } from '@/foundation/haptics';
import { useIsThere } from '@/foundation/is-there';

import { isCalledOff, unlockFailure, unlockWithPassword, unlockWithRecoveryCode } from './unlock';
import { UNLOCK } from './unlock-words';

type Step = 'password' | 'recovery';

export type Unlock = ReturnType<typeof useUnlock>;

/** Opens a locked thread for the gate that stands before it. */
export function useUnlock(threadId: string) {
  const client = useConvex();
  const [step, setStep] = useState<Step>('password');
  const [busy, setBusy] = useState(false);
  const [progress, setProgress] = useState(0);
  const [error, setError] = useState<string | null>(null);
  const isThere = useIsThere();

  async function run(open: () => Promise<void>) {
    if (busy) return;
    setBusy(true);
    setError(null);
    setProgress(0);
    try {
      await open();
      if (isThere.current) succeed();
    } catch (failure) {
      if (isThere.current && !isCalledOff(failure)) {
        fail();
        setError(unlockFailure(failure, UNLOCK.cannotOpen));
      }
    }
    if (isThere.current) setBusy(false);
  }

  return {
    step,
    busy,
    progress,
    error,
    clearError: () => setError(null),
    go(next: Step) {
      setError(null);
      setStep(next);
    },
    withPassword(password: string) {
      if (password === '') return setError(UNLOCK.emptyPassword);
      void run(() =>
        unlockWithPassword(client, threadId, password, {
          cancelled: () => !isThere.current,
          onProgress: (share) => {
            if (isThere.current) setProgress(Math.floor(share * 100) / 100);
          },
        }),
      );
    },
    withRecoveryKey(typed: string) {
      if (typed.trim() === '') return setError(UNLOCK.emptyKey);
      void run(() => unlockWithRecoveryCode(client, threadId, typed));
    },
  };
}
