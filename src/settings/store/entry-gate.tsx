/*
 * Finds a store entry by its id and hands it to the page's render function, or shows why there is
 * none. The last entry found is held in state, so a catalogue that goes back to loading or fails
 * doesn't unmount the page beneath. A ready catalogue without the entry does end the page, and
 * NoEntry then words each status.
 */
import { useConvex } from 'convex/react';
import { useState, type ReactNode } from 'react';

import { askAgain } from '@/foundation/backend/live-query';
import { SettingsPage } from '@/kit/pages/settings-page';
import { Unavailable } from '@/kit/rows/plain-rows';
import type { StoreState } from '@/store/catalogue';
import type { StoreEntry } from '@/store/entries';
import { useStoreCatalogue } from '@/store/use-store-catalogue';

import { LoadingSection } from '../loading-section';

interface EntryGateProps {
  entryId: string | null;
  children: (entry: StoreEntry) => ReactNode;
}

/** Finds the entry that a page is about. While the store can't tell, the page keeps what it had, and what is typed there. */
export function EntryGate({ entryId, children }: EntryGateProps) {
  const store = useStoreCatalogue();
  const found = store.status === 'ready' ? store.entries.find(({ id }) => id === entryId) : undefined;
  const [kept, setKept] = useState(found);
  // Setting state while rendering makes React render again at once. The comparison stops that from
  // going on forever.
  if (found && found !== kept) setKept(found);
  // A ready store has the last word, so the kept entry stands in under the other statuses alone.
  const entry = found ?? (store.status === 'ready' ? undefined : kept);
  return entry ? children(entry) : (
    <SettingsPage title="">
      <NoEntry store={store} />
    </SettingsPage>
  );
}

function NoEntry({ store }: { store: StoreState }) {
  const client = useConvex();
  switch (store.status) {
    case 'loading':
      return <LoadingSection />;
    case 'failed':
      return <Unavailable title="Couldn't load this" symbol="exclamationmark.triangle.fill" description={store.message} onRetry={() => askAgain(client)} />;
    case 'signed-out':
      return (
        <Unavailable
          title="Couldn't confirm your session"
          symbol="person.crop.circle.badge.exclamationmark"
          description="Sign out and back in to see the store."
        />
      );
    // The lookup was done and nothing had this id, which is also where a null id ends.
    case 'ready':
      return (
        <Unavailable
          title="This isn't in the store anymore"
          symbol="questionmark.folder.fill"
          description="Go back and pick another."
        />
      );
  }
}
