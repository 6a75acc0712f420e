/*
 * Gets the listing for a scope from `useLibraryItems` and hands it to `LibraryItems`, passing
 * layout and empty words on unchanged.
 */
import { LibraryItems, type EmptyWords } from './items/library-items';
import type { LibraryLayout } from './layout-pref';
import type { Scope } from './scope';
import { useLibraryItems } from './use-library-items';

interface Props {
  scope: Scope;
  layout: LibraryLayout;
  empty: EmptyWords | null;
}

export const ScopeItems = ({ scope, ...list }: Props) => <LibraryItems listing={useLibraryItems(scope)} {...list} />;
