import { useConvex } from 'convex/react';
import { useState } from 'react';

import { usePaidPlan } from '@/billing/use-billing';
import { fail } from '@/foundation/haptics';

import { SIGN_IN_NOT_STARTED, usePendingSignIn, useSignInWatch } from './browser-sign-in';
import type { StoreEntry } from './entries';
import { failureMessage, isPlanRefusal } from './failure-words';
import { addAccountKey, startInstall, useInstallRequests } from './install';
import type { Secret } from './store-api';
import { useBriefly } from './use-briefly';

const NOT_INSTALLED = "Couldn't install that. Try again.";
/** Keys are taken before anybody has tried them. */
const NOT_CONNECTED = "Couldn't connect. Check what you entered.";

export type EntryInstall = ReturnType<typeof useEntryInstall>;

/** How one entry stands on a page of its own, and what can be done about it. */
export function useEntryInstall(entry: StoreEntry) {
  const client = useConvex();
  const isPaying = usePaidPlan();
  const pending = usePendingSignIn();
  const requests = useInstallRequests();
  const [isRefused, setRefused] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const tellOfKeys = () => {
    if (entry.kind === 'app' && entry.auth === 'key') setError(NOT_CONNECTED);
  };
  const [isAwaited, setAwaited] = useBriefly(tellOfKeys);
  const [isAddingAwaited, setAddingAwaited] = useBriefly(tellOfKeys);
  /** So many accounts there were before another was added. */
  const [before, setBefore] = useState<number | null>(null);

  const { id, installed } = entry;
  const app = entry.kind === 'app' ? entry : null;
  const signsIn = app?.auth === 'oauth';
  const accounts = app?.accountCount ?? 0;

  const signingIn = signsIn && pending === id;
  useSignInWatch(signsIn ? id : null, installed);
  if (installed && isAwaited) setAwaited(false);
  const busy = requests.has(id) || signingIn || isAwaited;

  const addKey = addAccountKey(id);
  const added = before !== null && accounts > before;
  useSignInWatch(signsIn ? addKey : null, added);
  const adding = pending === addKey || requests.has(addKey) || (isAddingAwaited && !added);
  if (added && isAddingAwaited) setAddingAwaited(false);
  if (before !== null && !adding) setBefore(null);

  const needsPlan = isPaying === false || isRefused;
  const standing = installed ? 'installed' : needsPlan ? 'needs-plan' : 'open';
  const canAddAccount = installed && app?.multiAccount === true;

  const onFailure = (failure: unknown, duringSignIn: boolean) => {
    fail();
    if (isPlanRefusal(failure)) setRefused(true);
    // An installed app has no standing that could tell of the plan.
    if (!isPlanRefusal(failure) || installed) setError(failureMessage(failure, duringSignIn ? SIGN_IN_NOT_STARTED : NOT_INSTALLED));
  };
  return {
    standing,
    busy,
    signingIn,
    error,
    clearError: () => setError(null),
    install(secrets?: readonly Secret[]) {
      if (busy) return;
      setError(null);
      startInstall(client, entry, secrets, { onSent: () => setAwaited(true), onFailure });
    },
    canAddAccount,
    accounts,
    adding,
    addAccount(secrets?: readonly Secret[]) {
      if (adding || !canAddAccount) return;
      setError(null);
      setBefore(accounts);
      startInstall(client, entry, secrets, { onSent: () => setAddingAwaited(true), onFailure }, true);
    },
  } as const;
}
