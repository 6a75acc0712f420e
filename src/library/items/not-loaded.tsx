import { useConvex } from 'convex/react';

import { ownWords } from '@/foundation/backend/errors';
import { askAgain } from '@/foundation/backend/live-query';
import { StoreNotice } from '@/kit/pages/store-notice';

/** Stands in place of a list that didn't come. */
export function NotLoaded({ error }: { error: unknown }) {
  const client = useConvex();
  return (
    <StoreNotice
      title="Couldn’t load your library"
      description={ownWords(error, 'Check your connection and try again.')}
      symbol="exclamationmark.triangle.fill"
      // What is only late comes by itself.
      onRetry={error instanceof Error ? () => askAgain(client) : undefined}
    />
  );
}
