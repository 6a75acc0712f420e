import { useClerk } from '@clerk/expo';
import type { UserResource } from '@clerk/expo/types';
import { useCallback, useEffect, useRef } from 'react';

import { describeClerkError } from '@/auth/error-words';
import { TRY_AGAIN } from '@/foundation/backend/errors';
import { tellFailure } from '@/foundation/tell-failure';
import { useBegunText } from '@/kit/rows/begun-text';
import { useSteadyCallback } from '@/platform/steady-callback';

/** The names of the person. `commit` saves what was typed; leaving the page does so too. */
export function useNameFields(user: UserResource) {
  const kit = useClerk();
  const first = useBegunText('account first name', user.firstName ?? '');
  const last = useBegunText('account last name', user.lastName ?? '');

  const save = useSteadyCallback(async () => {
    const account = kit.user;
    if (account?.id !== user.id) return;
    const edits = [
      { key: 'firstName' as const, field: first, typed: first.edit() },
      { key: 'lastName' as const, field: last, typed: last.edit() },
    ].flatMap(({ key, field, typed }) => {
      if (typed === undefined) return [];
      if (typed.trim() !== (account[key] ?? '')) return [{ key, field, typed }];
      field.saved(typed);
      return [];
    });
    if (edits.length === 0) return;

    const changes = Object.fromEntries(edits.map(({ key, typed }) => [key, typed.trim()]));
    try {
      await account.update(changes);
      for (const { field, typed } of edits) field.saved(typed, typed.trim());
    } catch (error) {
      for (const { field, typed } of edits) field.revert(typed);
      tellFailure("Couldn't save your name", describeClerkError(error, TRY_AGAIN));
    }
  });
  // One after the other: the account has the older name until the newer one is saved.
  const latest = useRef(Promise.resolve());
  const commit = useCallback(() => (latest.current = latest.current.then(save)), [save]);
  useEffect(() => () => void commit(), [commit]);
  return { first, last, commit };
}
