import { isMissingFunction } from '@/foundation/backend/errors';

import type { LibraryItem } from './item';

/** A list of the library, as far as it is there. */
export type Listing =
  | { state: 'loading' }
  /** The backend has no library. */
  | { state: 'unavailable' }
  | { state: 'error'; error: Error }
  | {
      state: 'ready';
      items: readonly LibraryItem[];
      /** Older things remain. */
      more: boolean;
      loadingMore: boolean;
      loadMore: () => void;
      /** What comes later belongs at the top: it must not move what somebody reads further down. */
      grows: boolean;
    };

export const failedListing = (error: Error): Listing =>
  isMissingFunction(error) ? { state: 'unavailable' } : { state: 'error', error };
