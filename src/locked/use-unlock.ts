import { useConvex } from 'convex/react';
import { useEffect, useRef, useState } from 'react';

import { fail, succeed } from '@/foundation/haptics';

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
  const isGone = useRef(false);
  useEffect(() => {
    // In development the effect runs twice, so it takes back what its end has said.
    isGone.current = false;
    return () => void (isGone.current = true);
  }, []);

  async function run(open: () => Promise<void>) {
    if (busy) return;
    setBusy(true);
    setError(null);
    setProgress(0);
    try {
      await open();
      if (!isGone.current) succeed();
    } catch (failure) {
      if (!isGone.current && !isCalledOff(failure)) {
        fail();
        setError(unlockFailure(failure, UNLOCK.cannotOpen));
      }
    }
    if (!isGone.current) setBusy(false);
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
          cancelled: () => isGone.current,
          onProgress: (share) => {
            if (!isGone.current) setProgress(Math.floor(share * 100) / 100);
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
