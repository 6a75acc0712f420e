import { useConvex } from 'convex/react';
import { useDeferredValue, useMemo, useState } from 'react';
import { Pressable, Text } from 'react-native';

import { askAgain } from '@/foundation/backend/live-query';
import { useLateWords } from '@/foundation/backend/use-late-words';
import { detent } from '@/foundation/haptics';
import { useSteadyCallback } from '@/platform/steady-callback';
import { createThemedStyles } from '@/foundation/theme/theme';
import { searchable } from '@/kit/modifiers';
import { ALL_SHELVES, CategoryChips } from '@/kit/pages/category-chips';
import { routeOf, STORE_ROUTES } from '@/kit/pages/routes';
import { useSettingsNav } from '@/kit/pages/settings-nav';
import { StoreCanvas } from '@/kit/pages/store-canvas';
import { StoreLoading, StoreNotice } from '@/kit/pages/store-notice';
import { useOpenPage } from '@/kit/pages/use-open-page';
import { useOpenPlans } from '@/kit/pages/use-open-plans';
import type { StoreState } from '@/store/catalogue';
import type { StoreEntry } from '@/store/entries';
import { GUTTER, TAP_TARGET } from '@/store/row-metrics';
import { searchEntries } from '@/store/search-entries';
import { categoryOf, shelvesOf } from '@/store/store-categories';
import { useStoreCatalogue } from '@/store/use-store-catalogue';
import { useStoreGet } from '@/store/use-store-get';

import { PicksShelf } from './picks-shelf';
import { StoreList } from './store-list';

const NO_ENTRIES: readonly StoreEntry[] = [];

/** Apps and skills to look through, search and install. */
export default function StorePage() {
  const store = useStoreCatalogue();
  const { path } = useSettingsNav();
  const openPage = useOpenPage();
  const onSeePlans = useOpenPlans();
  // In settings it is one page among others.
  const [large] = useState(!path.includes(STORE_ROUTES.store));
  const [typed, setTyped] = useState('');
  const search = useDeferredValue(typed).trim();
  const [searching] = useState(() => searchable(undefined, { prompt: 'Apps and skills', onChange: setTyped }));

  const onOpen = useSteadyCallback((id: string) => openPage(routeOf(STORE_ROUTES.listing, id)));
  const onAskKeys = (id: string) => openPage(routeOf(STORE_ROUTES.keys, id));
  const { busy, get } = useStoreGet(store.status === 'ready' ? store.entries : NO_ENTRIES, { onOpen, onAskKeys, onSeePlans });

  return (
    <StoreCanvas title="Integrations" large={large} modifiers={[searching]}>
      {store.status === 'ready' ? (
        <Shelves store={store} search={search} busy={busy} onOpen={onOpen} onGet={get} />
      ) : (
        <NoStore store={store} />
      )}
      {store.status === 'ready' && large && !search && <ManageInstalled onPress={() => openPage(STORE_ROUTES.installed)} />}
    </StoreCanvas>
  );
}

type Ready = Extract<StoreState, { status: 'ready' }>;

function NoStore({ store }: { store: Exclude<StoreState, Ready> }) {
  const client = useConvex();
  const late = useLateWords(store.status === 'loading');
  if (store.status === 'signed-out') {
    return (
      <StoreNotice
        title="Couldn't confirm your session"
        symbol="person.crop.circle.badge.exclamationmark"
        description="Sign out and back in to see the store."
      />
    );
  }
  if (store.status === 'loading' && !late) return <StoreLoading />;
  const failure = store.status === 'failed' && { description: store.message, onRetry: () => askAgain(client) };
  return (
    <StoreNotice
      title="Couldn't load the store"
      symbol="exclamationmark.triangle.fill"
      {...(failure || { description: late ?? undefined })}
    />
  );
}

interface ShelvesProps {
  store: Ready;
  search: string;
  busy: ReadonlySet<string>;
  onOpen: (entryId: string) => void;
  onGet: (entry: StoreEntry) => void;
}

function Shelves({ store: { entries, picks }, search, ...row }: ShelvesProps) {
  const [asked, setAsked] = useState<string>(ALL_SHELVES);
  const shelves = useMemo(() => shelvesOf(entries), [entries]);
  const chosen = shelves.some((shelf) => shelf === asked) ? asked : ALL_SHELVES;
  const isAll = chosen === ALL_SHELVES;
  const shown = useMemo(() => {
    if (search) return searchEntries(entries, search);
    return isAll ? entries : entries.filter((entry) => categoryOf(entry) === chosen);
  }, [entries, search, isAll, chosen]);

  const choose = useSteadyCallback((shelf: string) => {
    if (shelf !== chosen) detent();
    setAsked(shelf);
  });
  const heading = isAll ? 'All integrations' : chosen;
  return (
    <>
      {!search && shelves.length > 1 && <CategoryChips shelves={shelves} chosen={chosen} onChoose={choose} />}
      {!search && isAll && picks.length > 0 && (
        <>
          <StoreHeading>Today&apos;s picks</StoreHeading>
          <PicksShelf picks={picks} {...row} />
        </>
      )}
      <StoreHeading>{search ? 'Results' : heading}</StoreHeading>
      {shown.length > 0 ? (
        <StoreList entries={shown} storeSize={entries.length} {...row} />
      ) : search ? (
        <StoreNotice
          title={`No results for “${search}”`}
          symbol="magnifyingglass"
          description="Check the spelling or try another search."
        />
      ) : (
        <StoreNotice title="No integrations yet" symbol="powerplug" />
      )}
    </>
  );
}

function StoreHeading({ children }: { children: string }) {
  const styles = useStyles();
  return (
    <Text role="heading" numberOfLines={1} style={styles.heading}>
      {children}
    </Text>
  );
}

function ManageInstalled({ onPress }: { onPress: () => void }) {
  const styles = useStyles();
  return (
    <Pressable role="button" onPress={onPress} style={({ pressed }) => [styles.manage, pressed && styles.held]}>
      <Text style={styles.manageLabel}>Manage installed</Text>
    </Pressable>
  );
}

const useStyles = createThemedStyles((colors) => ({
  heading: {
    paddingHorizontal: GUTTER,
    paddingTop: 22,
    paddingBottom: 8,
    fontSize: 20,
    lineHeight: 26,
    fontWeight: '700',
    color: colors.foreground,
  },
  manage: { alignSelf: 'stretch', height: TAP_TARGET, marginTop: 20, alignItems: 'center', justifyContent: 'center' },
  held: { opacity: 0.6 },
  manageLabel: { fontSize: 16, color: colors.foregroundMuted },
}));
