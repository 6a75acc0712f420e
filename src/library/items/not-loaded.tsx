import { ownWords } from '@/foundation/backend/errors';
import { StoreNotice } from '@/kit/pages/store-notice';

/** Stands in place of a list that didn't come. */
export const NotLoaded = ({ error }: { error: unknown }) => (
  <StoreNotice
    title="Couldn’t load your library"
    description={ownWords(error, 'Check your connection and try again.')}
    symbol="exclamationmark.triangle.fill"
  />
);
