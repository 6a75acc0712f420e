import { useConvex } from 'convex/react';
import { useState } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';
import { routeOf, STORE_ROUTES } from '@/kit/pages/routes';
import { useOpenPage } from '@/kit/pages/use-open-page';
import { useOpenPlans } from '@/kit/pages/use-open-plans';
import { SIGN_IN_NOT_STARTED, startSignIn, usePendingSignIn, useSignInWatch } from '@/store/browser-sign-in';
import { appEntryId } from '@/store/entries';
import { alertFailure } from '@/store/failure-words';
import { addAccountKey, anotherSignInUrl } from '@/store/install';
import type { InstalledItem } from '@/store/installed-items';

const connectedOf = (items: readonly InstalledItem[], listingId: string) =>
  items.filter(({ kind, connected, anotherAccount }) => kind === 'app' && connected && anotherAccount?.listingId === listingId)
    .length;

/** Adds another account of an installed app. */
export function useAddAccount(items: readonly InstalledItem[]): (item: InstalledItem) => void {
  const client = useConvex();
  const openPage = useOpenPage();
  const seePlans = useOpenPlans();
  const pending = usePendingSignIn();
  /** The app in question, and how many of its accounts were connected before. */
  const [adding, setAdding] = useState<{ listingId: string; before: number } | null>(null);

  const key = adding && addAccountKey(appEntryId(adding.listingId));
  useSignInWatch(key, adding !== null && connectedOf(items, adding.listingId) > adding.before);
  if (adding && pending !== key) setAdding(null);

  return useSteadyCallback(({ name, signIn, anotherAccount }) => {
    if (!anotherAccount) return;
    const { listingId, how } = anotherAccount;
    const entryId = appEntryId(listingId);
    if (how === 'keys') {
      openPage(routeOf(STORE_ROUTES.anotherKeys, entryId));
      return;
    }
    setAdding({ listingId, before: connectedOf(items, listingId) });
    startSignIn(
      addAccountKey(entryId),
      () => anotherSignInUrl(client, listingId, signIn?.hosted ?? false),
      (error) => {
        alertFailure(`Couldn't add another ${name} account`, error, SIGN_IN_NOT_STARTED, seePlans);
      },
    );
  });
}
