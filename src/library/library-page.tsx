/*
 * Draws the library's root page: a head of chips, storage, uploads and folders above one body. The
 * search text decides first what the body is. If any text is left after trimming, results are
 * shown; otherwise the chosen chip leads to a list of items or to the folders. While the host is
 * picking, the page is always a list, its title and toolbar button are others, and storage,
 * uploads and the folder shelf are left out.
 */
import { useDeferredValue, useState } from 'react';

import { detent } from '@/foundation/haptics';
import { useStore } from '@/foundation/store';
import { searchable } from '@/kit/modifiers';
import { CategoryChips } from '@/kit/pages/category-chips';
import { routeOf } from '@/kit/pages/routes';
import { Gap, StoreCanvas } from '@/kit/pages/store-canvas';
import { StoreNotice } from '@/kit/pages/store-notice';
import { useOpenPage } from '@/kit/pages/use-open-page';
import { Toolbar, ToolbarItem } from '@/kit/toolbar';

import { DoneButton, LayoutButton, NewMenu } from './bar-buttons';
import { FolderRow } from './folder-row';
import { FolderShelf } from './folder-shelf';
import { useLibraryHost } from './host';
import { LibraryItems } from './items/library-items';
import { LibrarySkeleton } from './items/skeleton';
import { libraryLayout, type LibraryLayout } from './layout-pref';
import { LIBRARY_ROUTES } from './routes';
import { ScopeItems } from './scope-items';
import { StillHead } from './still-head';
import { StorageLine } from './storage-line';
import { UploadsList } from './uploads-list';
import { useLibraryFolders } from './use-folders';
import { useLibrarySearch } from './use-library-search';
import { useLibraryUsage } from './use-library-usage';
import { ALL_VIEW, emptyWordsFor, FOLDERS_VIEW, scopeOfChip, VIEW_CHIPS } from './views';

const PICKING_CHIPS = VIEW_CHIPS.filter((chip) => chip !== FOLDERS_VIEW);

/** The first page of the library. */
export function LibraryPage() {
  const { picking } = useLibraryHost();
  const chosenLayout = useStore(libraryLayout);
  // While picking, the stored layout is only passed over, not changed, so it holds again when the
  // library is opened without picking.
  const layout = picking ? 'list' : chosenLayout;
  const [chip, setChip] = useState<string>(ALL_VIEW);
  const [typed, setTyped] = useState('');
  // Deferred, so that typing stays quick while the results are drawn. Spaces alone become an empty
  // text and count as no search, which brings back the chips and the view chosen before.
  const search = useDeferredValue(typed).trim();
  // Made in the state's initialiser, so that the modifier stays the same object on every render.
  // `setTyped` never changes, so the closure can't go stale.
  const [searching] = useState(() => searchable(undefined, { prompt: 'Search your library', onChange: setTyped }));

  const choose = (next: string) => {
    // A tap on the chip that is already chosen gives no haptic.
    if (next !== chip) detent();
    setChip(next);
  };
  return (
    <Toolbar>
      <StoreCanvas title={picking ? 'Add from library' : 'Library'} large={!picking} modifiers={[searching]}>
        <StillHead>
          {!search && <CategoryChips shelves={picking ? PICKING_CHIPS : VIEW_CHIPS} chosen={chip} onChoose={choose} />}
          {!search && !picking && <Storage />}
          {!picking && <UploadsList />}
          <Gap height={14} />
          {!search && !picking && chip === ALL_VIEW && <FolderShelf layout={layout} />}
        </StillHead>
        {search ? <Found text={search} layout={layout} /> : <View chip={chip} layout={layout} />}
      </StoreCanvas>
      <ToolbarItem placement="topBarTrailing">
        {picking ? (
          <DoneButton />
        ) : (
          <>
            <NewMenu />
            <LayoutButton />
          </>
        )}
      </ToolbarItem>
    </Toolbar>
  );
}

/**
 * A component of its own, so that this call of the hook lives only while the line is shown.
 */
const Storage = () => <StorageLine usage={useLibraryUsage()} />;

function Found({ text, layout }: { text: string; layout: LibraryLayout }) {
  const empty = {
    title: `No results for “${text}”`,
    description: 'Check the spelling or try another search.',
    symbol: 'magnifyingglass',
  };
  // Mounted only while there is a text, so the search hook is never called here with an empty one.
  return <LibraryItems listing={useLibrarySearch(text)} layout={layout} empty={empty} />;
}

function View({ chip, layout }: { chip: string; layout: LibraryLayout }) {
  const scope = scopeOfChip(chip);
  // Only an explicit false counts. As long as there is no usage, an empty list gets its usual
  // words.
  const isGathering = useLibraryUsage()?.indexed === false;
  return scope ? <ScopeItems scope={scope} layout={layout} empty={isGathering ? null : emptyWordsFor(chip)} /> : <FolderList />;
}

function FolderList() {
  const { folders, loading } = useLibraryFolders();
  const openPage = useOpenPage();
  // Loading is asked about first, so that folders still on their way aren't taken for none.
  if (loading) return <LibrarySkeleton layout="list" />;
  if (folders.length === 0) {
    return <StoreNotice title="No folders yet" description="Make one from the + at the top." symbol="folder" />;
  }
  return folders.map((folder, index) => (
    <FolderRow
      key={folder.id}
      folder={folder}
      last={index === folders.length - 1}
      onOpen={({ id }) => openPage(routeOf(LIBRARY_ROUTES.folder, id))}
    />
  ));
}
