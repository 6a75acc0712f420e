import { useCallback, useRef, useState } from 'react';

import { describeClerkError, isReverificationCancelled, type Overrides } from '@/auth/error-words';
import { fail } from '@/foundation/haptics';
import { useIsThere } from '@/foundation/is-there';
import { showAlert } from '@/platform/alert';

import { useGuard } from './guard';

/** Without a message there is nothing to tell: the person called it off, or something else was under way. */
type ActionResult = { ok: true } | { ok: false; message: string | null };

const NOTHING_TO_TELL: ActionResult = { ok: false, message: null };

/** Runs the actions of the page of a route, one at a time. `busy` names the one under way. */
export function useAccountAction<Key extends string = string>(route: string) {
  const guard = useGuard(route);
  const [busy, setBusy] = useState<Key | null>(null);
  const [error, setError] = useState<string | null>(null);
  const isRunning = useRef(false);
  const isShown = useIsThere();

  const { run: runGuarded } = guard;
  const run = useCallback(
    async (key: Key, action: () => Promise<unknown>, fallback: string, overrides?: Overrides): Promise<ActionResult> => {
      if (isRunning.current) return NOTHING_TO_TELL;
      isRunning.current = true;
      setBusy(key);
      setError(null);
      const result = await runGuarded(action).then(
        (): ActionResult => ({ ok: true }),
        (failure): ActionResult => {
          if (isReverificationCancelled(failure)) return NOTHING_TO_TELL;
          const message = describeClerkError(failure, fallback, overrides);
          fail();
          if (isShown.current) setError(message);
          return { ok: false, message };
        },
      );
      isRunning.current = false;
      if (isShown.current) setBusy(null);
      return result;
    },
    [isShown, runGuarded],
  );
  const clearError = useCallback(() => setError(null), []);
  /** Tells of a failure in an alert, where the page itself has no place for it. */
  const tell = (title: string, message: string | null) => {
    clearError();
    if (message) showAlert(title, message);
  };
  return { guard, busy, error, run, clearError, tell };
}
