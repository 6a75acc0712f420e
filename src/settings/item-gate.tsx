import { useConvex } from 'convex/react';
import { useState, type ReactNode } from 'react';

import { askAgain } from '@/foundation/backend/live-query';
import { SettingsPage } from '@/kit/pages/settings-page';
import { Unavailable } from '@/kit/rows/plain-rows';

import { LoadingSection } from './loading-section';

interface ItemGateProps<Item extends object> {
  /** Of the page that stands in for the item's own. */
  title: string;
  /** How the list stands that the item comes from. */
  status: 'loading' | 'signed-out' | 'failed' | 'ready';
  /** What went wrong with the list. */
  message?: string;
  item: Item | null;
  /** No other page covers this one. */
  onTop: boolean;
  /** Says that the item no longer exists. */
  gone: string;
  children: (item: Item) => ReactNode;
}

/**
 * Shows the page of one item. A page that is on its way out, or whose list loads again, keeps the item that it had: it
 * must not turn into a notice while it slides away.
 */
export function ItemGate<Item extends object>({ title, status, message, item, onTop, gone, children }: ItemGateProps<Item>) {
  const client = useConvex();
  const [kept, setKept] = useState(item);
  if (item && item !== kept) setKept(item);
  const shown = item ?? (status !== 'ready' || !onTop ? kept : null);
  if (shown) return children(shown);
  return (
    <SettingsPage title={title}>
      {status === 'loading' && <LoadingSection />}
      {status === 'failed' && <Unavailable title="Couldn't load this" symbol="exclamationmark.triangle" description={message} onRetry={() => askAgain(client)} />}
      {status === 'signed-out' && (
        <Unavailable
          title="Couldn't confirm your session"
          symbol="person.crop.circle.badge.exclamationmark"
          description="Sign out and back in."
        />
      )}
      {status === 'ready' && <Unavailable title={gone} symbol="questionmark.folder" description="Go back to the list." />}
    </SettingsPage>
  );
}
