import { LibraryItems, type EmptyWords } from './items/library-items';
import type { LibraryLayout } from './layout-pref';
import type { Listing } from './listing';
import type { Scope } from './scope';
import { useLibraryItems } from './use-library-items';

interface Props {
  scope: Scope;
  layout: LibraryLayout;
  empty: EmptyWords;
  /** More may be found: nothing yet doesn't mean that there is nothing. */
  finding?: boolean;
}

const LOADING: Listing = { state: 'loading' };

export function ScopeItems({ scope, finding = false, ...list }: Props) {
  const listing = useLibraryItems(scope);
  const isEarly = finding && listing.state === 'ready' && listing.items.length === 0;
  return <LibraryItems listing={isEarly ? LOADING : listing} {...list} />;
}
