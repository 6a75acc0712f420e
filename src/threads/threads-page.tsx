import IconSearch from '@tabler/icons-react-native/IconSearch';
import { useConvex } from 'convex/react';
import { useDeferredValue, useMemo, useRef, useState } from 'react';
import { Keyboard, StyleSheet, Text, View } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

import { DOCK_BAR_HEIGHT, PAGE, useDockBottom, useListTopInset, type Page } from '@/app-state/shell-geometry';
import { Arriving, type Start } from '@/controls/arriving';
import { detent } from '@/foundation/haptics';
import { askAgain } from '@/foundation/backend/live-query';
import { Icon } from '@/foundation/icon';
import { searchTerm } from '@/foundation/search-text';
import { useSteadyCallback } from '@/platform/steady-callback';
import { useStore, type Store } from '@/foundation/store';
import { createThemedStyles, useTextHalo } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';
import { PageShownContext, useAppActive } from '@/foundation/visibility';
import type { Folder } from '@/thread-data/folders';
import type { ThreadSummary } from '@/thread-data/thread-summaries';
import { useFolderList } from '@/thread-data/use-folder-list';

import { DrawerActions } from './drawer-actions';
import { ListPane } from './list-pane';
import { ListTopTakenContext } from './list-top';
import { ThreadListBody } from './list/thread-list-body';
import { useMenuDeps } from './menu-deps';
import { SearchBar } from './search-bar';
import { ThreadListErrorBoundary } from './thread-list-boundary';
import { ThreadFoldersContext, ThreadListContext } from './thread-list-context';
import { usePrewarmThread } from './use-prewarm-thread';

interface PageProps {
  /** From 0, with the list in view, to 1, with the chat in view. */
  progress: SharedValue<number>;
  /** The list stays beside the chat. */
  docked: boolean;
  activeThreadId: string | null;
  onOpenThread: (threadId: string) => void;
  onThreadRemoved: (threadId: string) => void;
  onOpenAccount: () => void;
  onNewThread: () => void;
}

/** The thread list in the drawer. `page` is the one that the drawer stands on. */
export function ThreadsPage({ page, ...list }: PageProps & { page: Store<Page> }) {
  const isInView = useStore(page) === PAGE.threads;
  const isActive = useAppActive();
  return (
    <PageShownContext value={isInView && isActive}>
      <ThreadListPage {...list} visible={isInView} />
    </PageShownContext>
  );
}

const NO_FOLDERS: readonly Folder[] = [];

const PAGE_FROM: Start = { y: 10, faded: true };
const ACTIONS_FROM: Start = { y: 28 };

/** The person's threads and projects, and the search for one of them. */
function ThreadListPage({ visible, ...props }: PageProps & { visible: boolean }) {
  const { progress, docked, activeThreadId, onOpenThread, onThreadRemoved, onOpenAccount, onNewThread } = props;
  /** Null while nobody searches. */
  const [query, setQuery] = useState<string | null>(null);
  /** From the first search on, what takes the place of something else is seen to come. */
  const [hasSearched, setHasSearched] = useState(false);
  const isSearching = query !== null;
  // While someone types, the rows may follow a little later.
  const followed = useDeferredValue(query);
  const shownQuery = (isSearching && followed) || '';

  const { folders, error } = useFolderList();
  const listed = folders ?? NO_FOLDERS;
  const { deps, element } = useMenuDeps(listed, onThreadRemoved);
  const client = useConvex();
  const prewarm = usePrewarmThread();
  const open = useSteadyCallback(({ id }: ThreadSummary) => {
    detent();
    if (isSearching) {
      Keyboard.dismiss();
      // In the drawer the results wait for the person to come back.
      if (docked) setQuery(null);
    }
    onOpenThread(id);
  });
  const firstFound = useRef<ThreadSummary>(undefined);
  const noteFound = useSteadyCallback((first: ThreadSummary | undefined) => void (firstFound.current = first));
  const context = useMemo(() => ({ ...deps, open, prewarm }), [deps, open, prewarm]);

  const listTop = useListTopInset();
  const roomForActions = useDockBottom() + DOCK_BAR_HEIGHT + spacing.xxl;

  return (
    <ThreadListContext value={context}>
      <ThreadFoldersContext value={listed}>
        <ListTopTakenContext value={listTop}>
          <ListPane progress={progress} docked={docked} isSearching={isSearching}>
            <ThreadListErrorBoundary key={isSearching ? 'found' : 'all'} onRetry={() => askAgain(client)}>
              <Arriving from={PAGE_FROM} still={!hasSearched} style={styles.list}>
                {isSearching && !searchTerm(shownQuery) ? (
                  <SearchPrompt />
                ) : (
                  <ThreadListBody
                    activeThreadId={activeThreadId}
                    visible={visible}
                    query={shownQuery}
                    onFound={noteFound}
                    bottomInset={isSearching ? 0 : roomForActions}
                    folders={folders}
                    foldersError={error}
                  />
                )}
              </Arriving>
            </ThreadListErrorBoundary>
          </ListPane>
        </ListTopTakenContext>
      </ThreadFoldersContext>
      {isSearching ? (
        <SearchBar
          value={query}
          onChangeText={setQuery}
          onSubmit={() => {
            if (query === followed && firstFound.current) open(firstFound.current);
          }}
          onClose={() => setQuery(null)}
          progress={progress}
          docked={docked}
          visible={visible}
        />
      ) : (
        <Arriving key="actions" from={ACTIONS_FROM} still={!hasSearched} style={StyleSheet.absoluteFill}>
          <DrawerActions
            progress={progress}
            docked={docked}
            afterSearch={hasSearched}
            onOpenAccount={onOpenAccount}
            onSearch={() => {
              setHasSearched(true);
              setQuery('');
            }}
            onNewThread={onNewThread}
          />
        </Arriving>
      )}
      {element}
    </ThreadListContext>
  );
}

function SearchPrompt() {
  const styles = usePromptStyles();
  const halo = useTextHalo();
  return (
    <View style={styles.prompt}>
      <Icon sf="magnifyingglass" fallback={IconSearch} size={28} ink="foregroundMuted" />
      <Text style={[styles.words, halo]}>Search threads by title</Text>
    </View>
  );
}

const styles = StyleSheet.create({ list: { flex: 1 } });

const usePromptStyles = createThemedStyles((colors) => ({
  prompt: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.lg },
  words: { fontSize: 17, color: colors.foreground },
}));
