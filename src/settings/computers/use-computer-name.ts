import { useConvex } from 'convex/react';
import { useEffect, useState } from 'react';

import type { Computer } from '@/code/computers/computer';
import { renameComputer } from '@/code/computers/device-actions';
import { isStillLinked } from '@/code/computers/is-linked';
import { fail } from '@/foundation/haptics';
import { useIsThere } from '@/foundation/is-there';
import { tellFailure } from '@/foundation/tell-failure';
import { useBegunText } from '@/kit/rows/begun-text';
import { useSteadyCallback } from '@/platform/steady-callback';

/** The name of a computer in a field. `commit` gives it what was typed; leaving the page does so too. */
export function useComputerName({ id, name }: Pick<Computer, 'id' | 'name'>) {
  const client = useConvex();
  const text = useBegunText(`computer ${id}`, name);
  const [error, setError] = useState<string | null>(null);
  const isShown = useIsThere();

  const discard = useSteadyCallback(() => {
    const edit = text.edit();
    if (edit !== undefined) text.revert(edit);
  });
  const commit = useSteadyCallback(async () => {
    const edit = text.edit();
    if (edit === undefined) return;
    const next = edit.trim();
    // The page also goes when the computer was unlinked elsewhere.
    if (!next || next === name || !isStillLinked(client, id)) return discard();
    setError(null);
    const renamed = renameComputer(client, id, next);
    // The list of computers has the new name by now, for as long as the backend doesn't refuse it.
    text.revert(edit);
    const outcome = await renamed;
    if (outcome.ok) return;
    if (!isShown.current) return tellFailure("Couldn't rename the computer", outcome.message);
    fail();
    setError(outcome.message);
  });
  useEffect(() => () => void commit(), [commit]);

  const typed = (next: string) => {
    text.typed(next);
    setError(null);
  };
  return { state: text.state, typed, commit: () => void commit(), discard, error };
}
