import { useConvex } from 'convex/react';
import { useState } from 'react';

import { fail, succeed } from '@/foundation/haptics';
import { useTask } from '@/foundation/use-task';

import { isCalledOff, unlockFailure, unlockWithPassword, unlockWithRecoveryCode } from './unlock';
import { UNLOCK } from './unlock-words';

type Step = 'password' | 'recovery';

export type Unlock = ReturnType<typeof useUnlock>;

/** Opens a locked thread for the gate that stands before it. */
export function useUnlock(threadId: string) {
  const client = useConvex();
  const [step, setStep] = useState<Step>('password');
  const { busy, run, isShown: isThere } = useTask();
  const [progress, setProgress] = useState(0);
  const [error, setError] = useState<string | null>(null);

  const open = (unlock: () => Promise<void>) =>
    void run(async () => {
      setError(null);
      setProgress(0);
      try {
        await unlock();
        if (isThere.current) succeed();
      } catch (failure) {
        if (!isThere.current || isCalledOff(failure)) return;
        fail();
        setError(unlockFailure(failure, UNLOCK.cannotOpen));
      }
    });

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
      open(() =>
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
      open(() => unlockWithRecoveryCode(client, threadId, typed));
    },
  };
}
