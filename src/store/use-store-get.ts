import { useConvex } from 'convex/react';
import { useMemo, useState } from 'react';

import { usePaidPlan } from '@/billing/use-billing';
import { TRY_AGAIN } from '@/foundation/backend/errors';
import { useSteadyCallback } from '@/platform/steady-callback';

import { SIGN_IN_NOT_STARTED, usePendingSignIn, useSignInWatch } from './browser-sign-in';
import type { StoreEntry } from './entries';
import { alertFailure } from './failure-words';
import { startInstall, useInstallRequests } from './install';
import { WAITS_MS } from './use-briefly';

const NONE: ReadonlySet<string> = new Set();

/** Where the store's pages are, seen from a list of entries. */
export interface StoreRoads {
  onOpen: (entryId: string) => void;
  onAskKeys: (entryId: string) => void;
  onSeePlans: () => void;
}

/** What "Get" does in a list of entries, and which of them are at it. */
export function useStoreGet(entries: readonly StoreEntry[], { onOpen, onAskKeys, onSeePlans }: StoreRoads) {
  const client = useConvex();
  const isPaying = usePaidPlan();
  const pending = usePendingSignIn();
  const requests = useInstallRequests();
  /** Taken by the backend, and not installed yet. */
  const [sent, setSent] = useState(NONE);

  const awaited = useMemo(() => {
    if (sent.size === 0) return sent;
    const left = entries.filter(({ id, installed }) => !installed && sent.has(id)).map(({ id }) => id);
    return left.length === sent.size ? sent : new Set(left);
  }, [entries, sent]);
  if (awaited !== sent) setSent(awaited);

  const busy = useMemo(() => {
    if (requests.size + awaited.size === 0 && pending === null) return NONE;
    return new Set([...requests, ...awaited, ...(pending === null ? [] : [pending])]);
  }, [requests, awaited, pending]);

  const signingIn = pending === null ? undefined : entries.find(({ id }) => id === pending);
  useSignInWatch(signingIn?.id ?? null, signingIn?.installed ?? false);

  const get = useSteadyCallback((entry: StoreEntry) => {
    const { id, name, installed } = entry;
    if (installed) return;
    if (isPaying === false) {
      onOpen(id);
      return;
    }
    if (entry.kind === 'app' && entry.auth === 'key') {
      onAskKeys(id);
      return;
    }
    startInstall(client, entry, undefined, {
      onSent: () => {
        setSent((before) => new Set([...before, id]));
        // It may be taken and still never connect.
        setTimeout(() => setSent((before) => (before.has(id) ? new Set([...before].filter((other) => other !== id)) : before)), WAITS_MS);
      },
      onFailure: (error, duringSignIn) =>
        duringSignIn
          ? alertFailure(`Couldn't sign in to ${name}`, error, SIGN_IN_NOT_STARTED, onSeePlans)
          : alertFailure(`Couldn't install ${name}`, error, TRY_AGAIN, onSeePlans),
    });
  });
  return { busy, get };
}
