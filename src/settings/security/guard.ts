import { useReverification } from '@clerk/expo';
import { useCallback, useEffect, useRef, useState } from 'react';

import { IN_A_MOMENT } from '@/foundation/backend/errors';
import { tellFailure } from '@/foundation/tell-failure';
import { useLeavePage } from '@/kit/pages/use-leave-page';

/** The service wants to know again who the person is, before it does what it was asked for. */
interface PendingCheck {
  level: string;
}

export interface Guard {
  check: PendingCheck | null;
  /** Runs an action, with a check in between where the service wants one. */
  run: <Result>(action: () => Promise<Result>) => Promise<Result>;
  /** Goes on with the action. The check stays until that has ended. */
  verified: () => void;
  cancelCheck: () => void;
}

interface Handles {
  complete: () => void;
  cancel: () => void;
}

const isRefused = (result: unknown) => typeof result === 'object' && result !== null && 'clerk_error' in result;

const call = (action: () => Promise<unknown>) => action();

/**
 * For pages that change what a stranger with the phone in hand must not. When the person has left the page of this route
 * before the service wants a check, nothing is changed, and an alert with the title `failure` says so.
 */
export function useGuard(route: string, failure = "Couldn't save that"): Guard {
  const [check, setCheck] = useState<PendingCheck | null>(null);
  const handles = useRef<Handles | null>(null);
  const { alive } = useLeavePage(route);
  // It keeps its identity, and calls what the latest drawing gave it.
  const guarded = useReverification(call, {
    onNeedsReverification: ({ complete, cancel, level }) => {
      if (!alive.current) {
        cancel();
        tellFailure(failure, IN_A_MOMENT);
        return;
      }
      handles.current = { complete, cancel };
      setCheck({ level: level ?? 'second_factor' });
    },
  });

  const take = useCallback(() => {
    const taken = handles.current;
    handles.current = null;
    return taken;
  }, []);
  const run = useCallback(
    async <Result>(action: () => Promise<Result>): Promise<Result> => {
      const result = await guarded(action).finally(() => {
        take();
        setCheck(null);
      });
      if (isRefused(result)) throw new Error('Reverification was not accepted');
      return result as Result;
    },
    [guarded, take],
  );
  const verified = useCallback(() => take()?.complete(), [take]);
  const cancelCheck = useCallback(() => {
    take()?.cancel();
    setCheck(null);
  }, [take]);
  useEffect(() => () => take()?.cancel(), [take]);

  return { check, run, verified, cancelCheck };
}
