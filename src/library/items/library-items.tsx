/*
 * Shows one listing of the library in whatever state it is in: a skeleton, a notice, or the items
 * as a grid or a list. Ready items are narrowed while picking, reported to the host, and passed
 * through a still list before they are drawn. The foretold heights of cards and rows go to
 * Stretches, and in the grid also to useKeptPlace. ItemMenus stands around it all, so that an open
 * menu survives when its item is drawn elsewhere.
 */
import { useContext, useEffect, useId, useMemo, useRef, useState, type RefObject } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { useSteadyCallback } from '@/platform/steady-callback';
import { PageViewContext } from '@/kit/on-appear';
import { Button } from '@/kit/button';
import { accessibilityLabel, buttonStyle, frame, padding } from '@/kit/modifiers';
import { StoreNotice } from '@/kit/pages/store-notice';
import { LoadingRow } from '@/kit/rows/plain-rows';
import { VStack } from '@/kit/stacks';
import { Text } from '@/kit/text';
import { windowRectNow } from '@/platform/view-rects';

import { cardHeightIn } from '../card-shape';
import { useLibraryHost } from '../host';
import type { LibraryItem } from '../item';
import { canAttach } from '../item-rules';
import { columnWidthFor, GRID_COLUMNS, GRID_GAP, GUTTER } from '../layout';
import type { LibraryLayout } from '../layout-pref';
import type { Listing } from '../listing';
import { dealIntoColumns } from './deal-into-columns';
import { cardHeight, ItemCard } from './item-card';
import { ItemMenus } from './item-menu';
import { ItemRow, rowHeight } from './item-row';
import { NotLoaded } from './not-loaded';
import { LibrarySkeleton } from './skeleton';
import { createStillList } from './still-items';
import { Stretches } from './stretches';
import { useKeptPlace } from './use-kept-place';

/** What a list says when there is nothing in it. */
export interface EmptyWords {
  title: string;
  description?: string;
  /** The name of a symbol. */
  symbol: string;
}

interface Props {
  listing: Listing;
  layout: LibraryLayout;
  /** Null while it can't be told yet whether there is something. */
  empty: EmptyWords | null;
}

/**
 * One array for every render: a new one each time would run the memo and the effect below again.
 */
const NONE: readonly LibraryItem[] = [];

/** One list of the library, as cards or as rows. It stands in a page of the kit, within a library host. */
export function LibraryItems({ listing, layout, empty }: Props) {
  const { picking, noteItems, attach, open } = useLibraryHost();
  const listId = useId();
  const all = listing.state === 'ready' ? listing.items : NONE;
  const items = useMemo(() => (picking ? all.filter(canAttach) : all), [all, picking]);
  const isListed = listing.state === 'ready';
  // A listing that isn't ready reports nothing, so loading is not passed on as an empty list.
  useEffect(() => {
    if (isListed) noteItems(listId, items);
  }, [isListed, items, listId, noteItems]);

  const view = useRef<View>(null);
  const { width: windowWidth } = useWindowDimensions();
  // On a phone it is as wide as the window, and nothing has to be drawn anew.
  const [room, setRoom] = useState(windowWidth);
  const isAway = useIsAway(view);
  const [still] = useState(createStillList);
  // The flag is set only for a ready listing that grows, while its beginning is scrolled out of
  // sight.
  const shown = still(items, isAway && isListed && listing.grows);
  // Opens with the items as they are shown, and under the same id that noteItems was given.
  const press = useSteadyCallback((item: LibraryItem) => {
    if (picking) attach(item);
    else open(item, shown, listId);
  });

  const draw = () => {
    switch (listing.state) {
      case 'loading':
        return <LibrarySkeleton layout={layout} />;
      case 'unavailable':
        return (
          <StoreNotice
            title="The library isn’t available yet"
            description="Try again in a little while."
            symbol="tray"
          />
        );
      case 'error':
        return <NotLoaded error={listing.error} />;
      case 'ready':
        // No items with more to load is not empty: while picking, the filter may have dropped all
        // that came so far, and the button must stay to fetch the rest.
        if (shown.length === 0 && !listing.more) return empty && <StoreNotice {...empty} />;
        return (
          <>
            {layout === 'grid' ? <ItemGrid items={shown} room={room} onPress={press} /> : <ItemList items={shown} onPress={press} />}
            {listing.more && <MoreRow loading={listing.loadingMore} onPress={listing.loadMore} />}
          </>
        );
    }
  };
  // `collapsable` is off so that there is a native view to measure.
  return (
    <View
      ref={view}
      collapsable={false}
      onLayout={({ nativeEvent }) => setRoom(Math.round(nativeEvent.layout.width))}
      style={styles.fill}
    >
      <ItemMenus items={shown}>{draw()}</ItemMenus>
    </View>
  );
}

/** Whether the page is scrolled past the beginning of a view. */
function useIsAway(view: RefObject<View | null>): boolean {
  // Without a page around it there is nothing to follow, and the answer stays false.
  const page = useContext(PageViewContext);
  const [isAway, setIsAway] = useState(false);
  useEffect(
    () =>
      page?.follow(() => {
        const rect = view.current && windowRectNow(view.current);
        const span = page.span();
        // A top at 80 with a span from 100 on is away; one at 100 isn't yet. When either can't be
        // measured, the last answer stands.
        if (rect && span) setIsAway(rect.y < span.top);
      }),
    [page, view],
  );
  return isAway;
}

interface ItemsProps {
  items: readonly LibraryItem[];
  onPress: (item: LibraryItem) => void;
}

function ItemList({ items, onPress }: ItemsProps) {
  const host = useLibraryHost();
  const { fontScale } = useWindowDimensions();
  return (
    <Stretches items={items} heightOf={(item) => rowHeight(item, host, fontScale)}>
      {(item, index) => <ItemRow item={item} last={index === items.length - 1} onPress={onPress} />}
    </Stretches>
  );
}

function ItemGrid({ items, room, onPress }: ItemsProps & { room: number }) {
  const { fontScale } = useWindowDimensions();
  const width = columnWidthFor(room);
  // Dealt anew when the items change, not with the width or the text scale, so that turning the
  // device or larger text leaves a card in its column.
  const columns = useMemo(() => dealIntoColumns(items, cardHeightIn, GRID_COLUMNS), [items]);
  const view = useRef<View>(null);
  // There is a first column even with no items, as dealIntoColumns makes at least one. The gap is
  // added since it separates a card from the next.
  useKeptPlace(view, columns[0]!.map((item) => cardHeight(item, width, fontScale) + GRID_GAP), room);
  return (
    <View ref={view} collapsable={false} style={styles.grid}>
      {columns.map((column, index) => (
        <View key={index} style={styles.column}>
          <Stretches items={column} heightOf={(item) => cardHeight(item, width, fontScale)} gap={GRID_GAP}>
            {(item) => <ItemCard item={item} width={width} onPress={onPress} />}
          </Stretches>
        </View>
      ))}
    </View>
  );
}

const WIDE = frame({ maxWidth: Infinity });
const SPINNER = [WIDE, padding({ vertical: 20 })];
const MORE = [buttonStyle('bordered'), accessibilityLabel('Show more'), padding({ horizontal: GUTTER, vertical: 12 })];

/**
 * While loading, the button is gone, so it can't be pressed a second time.
 */
function MoreRow({ loading, onPress }: { loading: boolean; onPress: () => void }) {
  if (loading) {
    return (
      <VStack modifiers={SPINNER}>
        <LoadingRow />
      </VStack>
    );
  }
  return (
    <Button onPress={onPress} modifiers={MORE}>
      <Text modifiers={[WIDE]}>Show more</Text>
    </Button>
  );
}

const styles = StyleSheet.create({
  fill: { alignSelf: 'stretch' },
  grid: { flexDirection: 'row', alignItems: 'flex-start', gap: GRID_GAP, paddingHorizontal: GUTTER },
  column: { flex: 1, gap: GRID_GAP },
});
