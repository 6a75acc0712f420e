import { useCallback, useState } from 'react';

import { describeClerkError, isReverificationCancelled, type Overrides } from '@/auth/error-words';
import { fail } from '@/foundation/haptics';
import { useTask } from '@/foundation/use-task';
import { showAlert } from '@/platform/alert';

import { useGuard } from './guard';

/** Without a message there is nothing to tell: the person called it off, or something else was under way. */
type ActionResult = { ok: true } | { ok: false; message: string | null };

const NOTHING_TO_TELL: ActionResult = { ok: false, message: null };

/** Runs the actions of the page of a route, one at a time. `busy` names the one under way. */
export function useAccountAction<Key extends string = string>(route: string) {
  const guard = useGuard(route);
  const { doing: busy = null, run: runTask, isShown } = useTask<Key>();
  const [error, setError] = useState<string | null>(null);

  const { run: runGuarded } = guard;
  const run = useCallback(
    async (key: Key, action: () => Promise<unknown>, fallback: string, overrides?: Overrides): Promise<ActionResult> => {
      const result = await runTask(() => {
        setError(null);
        return runGuarded(action).then(
          (): ActionResult => ({ ok: true }),
          (failure): ActionResult => {
            if (isReverificationCancelled(failure)) return NOTHING_TO_TELL;
            const message = describeClerkError(failure, fallback, overrides);
            fail();
            if (isShown.current) setError(message);
            return { ok: false, message };
          },
        );
      }, key);
      return result ?? NOTHING_TO_TELL;
    },
    [isShown, runGuarded, runTask],
  );
  const clearError = useCallback(() => setError(null), []);
  /** Tells of a failure in an alert, where the page itself has no place for it. */
  const tell = (title: string, message: string | null) => {
    clearError();
    if (message) showAlert(title, message);
  };
  return { guard, busy, error, run, clearError, tell };
}
