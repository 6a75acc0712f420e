import { useConvex } from 'convex/react';
import { useEffect, useState } from 'react';

import type { Computer } from '@/code/computers/computer';
import { renameComputer } from '@/code/computers/device-actions';
import { isStillLinked } from '@/code/computers/is-linked';
import { tellWhenLate } from '@/foundation/backend/tell-when-late';
import { fail } from '@/foundation/haptics';
import { tellFailure } from '@/foundation/tell-failure';
import { useSteadyCallback } from '@/platform/steady-callback';

import { useStoredText } from '../stored-text';
import { useTask } from '../use-task';

/** The name of a computer in a field. `commit` saves what was typed; leaving the page does so too. */
export function useComputerName({ id, name }: Pick<Computer, 'id' | 'name'>) {
  const client = useConvex();
  const text = useStoredText(name);
  const [error, setError] = useState<string | null>(null);
  const { busy: saving, late, run, isShown } = useTask();

  const discard = useSteadyCallback(() => {
    const edit = text.edit();
    if (edit !== undefined) text.revert(edit);
  });
  // The page was left in the belief that the name is saved.
  const tellOutside = (words: string) => {
    if (!isShown.current) tellFailure("Couldn't rename the computer", words);
  };
  const save = async (edit: string) => {
    const next = edit.trim();
    const outcome = await tellWhenLate(client, renameComputer(client, id, next), tellOutside);
    if (outcome.ok) {
      const isStill = text.edit() === edit;
      text.saved(edit);
      if (isStill && edit !== next) text.set(next);
      return;
    }
    if (!isShown.current) return tellOutside(outcome.message);
    fail();
    text.revert(edit);
    setError(outcome.message);
  };
  const commit = useSteadyCallback(() => {
    const edit = text.edit();
    if (edit === undefined) return;
    // The page also goes when the computer was unlinked elsewhere.
    if (!edit.trim() || edit.trim() === name || !isStillLinked(client, id)) return discard();
    setError(null);
    void run(() => save(edit));
  });
  useEffect(() => commit, [commit]);

  const typed = (next: string) => {
    text.typed(next);
    setError(null);
  };
  return { state: text.state, typed, commit, discard, saving, error: error ?? late };
}
