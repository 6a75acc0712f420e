/*
 * Lists what is installed and connects each row to what can be done with it. The items come from
 * useInstalled, and the rows get handlers shared by the whole list, each of which is called with
 * its item. Failures of switching and signing in end in an alert that can lead to the plans. The
 * same list serves two pages, told apart by storeRow.
 */
import { useConvex } from 'convex/react';
import { useEffect } from 'react';

import { TRY_AGAIN } from '@/foundation/backend/errors';
import { useSteadyCallback } from '@/platform/steady-callback';
import { STORE_ROUTES } from '@/kit/pages/routes';
import { SettingsPage } from '@/kit/pages/settings-page';
import { useOpenPage } from '@/kit/pages/use-open-page';
import { useOpenPlans } from '@/kit/pages/use-open-plans';
import { NavRow } from '@/kit/rows/nav-row';
import { LoadingRow, StaticRow } from '@/kit/rows/plain-rows';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { useAskRemove } from '@/store/ask-remove';
import { SIGN_IN_NOT_STARTED, startSignIn } from '@/store/browser-sign-in';
import { alertFailure } from '@/store/failure-words';
import { serverSignInUrl } from '@/store/install';
import { useInstalledActions } from '@/store/installed-actions';
import { installedApi } from '@/store/installed-api';
import type { InstalledItem } from '@/store/installed-items';
import { useInstalled } from '@/store/use-installed';

import { AddMenu } from './add-menu';
import { InstalledRow } from './installed-row';
import { INTEGRATION_ROUTES, pageOf } from './integration-routes';
import { useAddAccount } from './use-add-account';

/**
 * One array for all renders, so that items doesn't change with each render while nothing is ready.
 */
const NO_ITEMS: readonly InstalledItem[] = [];

/** All that is installed, to be switched, signed in to and removed. `storeRow`: with the way to the store. */
export function InstalledList({ storeRow }: { storeRow: boolean }) {
  const client = useConvex();
  const installed = useInstalled();
  const actions = useInstalledActions();
  const askRemove = useAskRemove(actions);
  const openPage = useOpenPage();
  const seePlans = useOpenPlans();
  const items = installed.status === 'ready' ? installed.items : NO_ITEMS;
  const addAccount = useAddAccount(items);

  // Asks the backend once for each client to look up the accounts. Nothing waits for it, and a
  // failure is dropped because the list works without it.
  useEffect(() => {
    // Whatever it finds shows in the lists.
    client.mutation(installedApi.lookUpAccounts, {}).catch(() => {});
  }, [client]);

  // InstalledRow is memoized, and a handler that changed with each render would draw every row
  // again.
  const toggle = useSteadyCallback((item: InstalledItem, enabled: boolean) => {
    actions.setEnabled(item, enabled).catch((error: unknown) => {
      alertFailure(`Couldn't turn ${item.name} ${enabled ? 'on' : 'off'}`, error, TRY_AGAIN, seePlans);
    });
  });
  // The key goes along so that a row can tell its own pending sign-in from another's.
  const signIn = useSteadyCallback(({ key, id, name, signIn: how }: InstalledItem) => {
    // An item without a way to sign in has nothing to start.
    if (!how) return;
    startSignIn(
      key,
      () => serverSignInUrl(client, { id, hosted: how.hosted }),
      (error) => {
        alertFailure(`Couldn't sign in to ${name}`, error, SIGN_IN_NOT_STARTED, seePlans);
      },
    );
  });
  const remove = useSteadyCallback((item: InstalledItem) => askRemove(item));
  // Asks pageOf again, though rows without a page get no onOpen at all, because its answer may be
  // null.
  const open = useSteadyCallback((item: InstalledItem) => {
    const page = pageOf(item);
    if (page) openPage(page);
  });

  // Loading and signed-out have to be ruled out first. In both of them items is empty, and the
  // list would claim that nothing is installed.
  const rows = () => {
    if (installed.status === 'loading') return <LoadingRow />;
    if (installed.status === 'signed-out') return <StaticRow>Couldn&apos;t confirm your session. Sign out and back in.</StaticRow>;
    if (items.length === 0) return <StaticRow>Nothing installed yet</StaticRow>;
    return items.map((item) => (
      <InstalledRow
        key={item.key}
        item={item}
        onToggle={toggle}
        onSignIn={signIn}
        onRemove={remove}
        onAddAccount={addAccount}
        onOpen={pageOf(item) ? open : undefined}
      />
    ));
  };
  // The store's way in and the "Installed" heading go together: without the first section, the
  // page title says it already. Adding is offered while the list loads, but not when signed out.
  return (
    <SettingsPage title={storeRow ? 'Integrations' : 'Installed'}>
      {storeRow && (
        <Section>
          <NavRow value={STORE_ROUTES.store} title="Integration store" />
        </Section>
      )}
      <Section
        header={storeRow && <SectionHeader>Installed</SectionHeader>}
        footer={
          <SectionFooter error={installed.status === 'ready' ? installed.problem : null}>{swipeNote(items)}</SectionFooter>
        }
      >
        {rows()}
        {installed.status !== 'signed-out' && (
          <AddMenu
            onNewSkill={() => openPage(INTEGRATION_ROUTES.newSkill)}
            onNewServer={() => openPage(INTEGRATION_ROUTES.newServer)}
          />
        )}
      </Section>
    </SettingsPage>
  );
}

/**
 * One item that takes another account is enough for the longer note, though the swipe to the right
 * works on such rows alone.
 */
function swipeNote(items: readonly InstalledItem[]): string | null {
  if (items.length === 0) return null;
  return items.some(({ anotherAccount }) => anotherAccount)
    ? 'Swipe a row left to remove it, or an app right to add another account.'
    : 'Swipe a row to remove it.';
}
