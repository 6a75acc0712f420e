import { memo, useDeferredValue, useEffect, useRef, useState } from 'react';
import { Keyboard, ScrollView, useWindowDimensions, View } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import { SectionHeading } from '@/controls/section-heading';
import { searchTerm } from '@/foundation/search-text';
import { useToday } from '@/foundation/use-today';
import { useLockedViews } from '@/locked/use-locked-view';
import { useScrollAlong } from '@/platform/scroll-along';
import { focusRoom, scrollsDown } from '@/platform/styles';
import { useFoldedFolders } from '@/thread-data/folded-folders';
import type { Folder } from '@/thread-data/folders';
import type { ThreadSummary } from '@/thread-data/thread-summaries';

import { useListTop } from '../list-top';
import { PageMessage } from '../page-message';
import { EmptyFolderRow, FolderListRow } from '../row/folder-row';
import { ShortcutRows } from '../row/shortcut-rows';
import { ThreadListRow } from '../row/thread-list-row';
import { buildThreadListItems, type ListItem } from './list-items';
import { createReading } from './reading';
import { endOf, openHeight, placesBetween, placesOf, type Place } from './row-places';
import { CollapsibleRow, SlidingRow } from './sliding-row';
import { useStableItems } from './stable-items';
import { useKeptFolders } from './use-kept-folders';

interface Props {
  threads: readonly ThreadSummary[];
  folders: readonly Folder[];
  running: ReadonlySet<string>;
  activeThreadId: string | null;
  /** The list is in view. */
  visible: boolean;
  query: string;
  /** Hears of the first thread that the query finds. Stays the same. */
  onFound?: (first: ThreadSummary | undefined) => void;
  /** Room below the last row, in points. */
  bottomInset: number;
}

/** All threads with their projects, or those that the query finds. */
export function ThreadList({ threads, folders, running, activeThreadId, visible, query, onFound, bottomInset }: Props) {
  const listTop = useListTop();
  const { fontScale } = useWindowDimensions();
  const today = useToday();
  const folded = useFoldedFolders();
  const kept = useKeptFolders(folders, folded);

  const isSearching = searchTerm(query) !== '';
  const shown = useLockedViews(threads, isSearching);
  const built = buildThreadListItems(shown, folders, folded, query, kept, { activeThreadId, running });
  const places = placesOf(useStableItems(built), fontScale);
  const { drawn, onScroll } = useDrawnRows(places);
  const [reading] = useState(createReading);
  const origin = reading.originOf(places, query);

  const found = isSearching ? built.filter((item) => item.kind === 'thread') : [];
  const first = found[0]?.thread;
  useEffect(() => onFound?.(first), [onFound, first]);

  const nothing = isSearching ? `No results for “${query.trim()}”` : 'No threads yet';
  const results = found.length === 1 ? '1 result' : `${found.length} results`;
  useAnnounced(isSearching ? (found.length ? results : nothing) : undefined);

  const scroller = useRef<ScrollView>(null);
  useEffect(() => scroller.current?.scrollTo({ y: 0, animated: false }), [query]);
  useScrollAlong(scroller, origin);

  return (
    <ScrollView
      ref={scroller}
      style={[scrollsDown, focusRoom(listTop, bottomInset)]}
      onScroll={({ nativeEvent }) => {
        onScroll(nativeEvent.contentOffset.y);
        reading.scrolled(nativeEvent.contentOffset.y);
      }}
      scrollEventThrottle={16}
      // The rows.
      maintainVisibleContentPosition={{ minIndexForVisible: 1 }}
      scrollsToTop={visible}
      contentInsetAdjustmentBehavior="never"
      // Browsers would take the field's focus with every scroll, also with one that nobody made.
      onScrollBeginDrag={Keyboard.dismiss}
      keyboardShouldPersistTaps="handled"
      scrollIndicatorInsets={{ top: listTop, bottom: bottomInset }}
      contentContainerStyle={{ paddingTop: listTop, paddingBottom: bottomInset }}
    >
      <View onLayout={({ nativeEvent }) => reading.begins(nativeEvent.layout.height)}>
        {!isSearching && <ShortcutRows />}
      </View>
      <View collapsable={false} style={{ marginTop: origin, height: endOf(places) - origin }}>
        {drawn.map(({ item, top }) => (
          <PlacedRow
            key={item.key}
            item={item}
            top={top - origin}
            glides={!isSearching}
            fontScale={fontScale}
            today={today}
          />
        ))}
      </View>
      {places.length === 0 && <PageMessage fill={false} title={nothing} />}
    </ScrollView>
  );
}

/** Screens above and below the visible one that are drawn too, as soon as there is time. */
const AHEAD = 2;

/** The rows that are drawn: those in view, and their neighbours. They follow the scrolling from screen to screen. */
function useDrawnRows(places: readonly Place[]) {
  const { height } = useWindowDimensions();
  const [scrolled, setScrolled] = useState(0);
  // A list that has become shorter has lost the screens at its end.
  const screen = Math.min(scrolled, Math.floor(endOf(places) / height));
  const settled = useDeferredValue<number | null>(screen, null);

  // Beyond the rows around it, those in view come first.
  const isFar = settled === null || Math.abs(screen - settled) >= AHEAD;
  const [from, to] = isFar ? [screen - 0.5, screen + 1.5] : [settled - AHEAD, settled + 1 + AHEAD];
  return {
    drawn: placesBetween(places, from * height, to * height),
    onScroll: (offset: number) => setScrolled(Math.round(offset / height)),
  };
}

interface RowProps {
  item: ListItem;
  /** From the origin of all rows. */
  top: number;
  glides: boolean;
  fontScale: number;
  today: number;
}

const PlacedRow = memo(function PlacedRow({ item, top, glides, fontScale, today }: RowProps) {
  const row = <Row item={item} today={today} />;
  return (
    <SlidingRow top={top} glides={glides}>
      {item.kind === 'thread' ? (
        <CollapsibleRow collapsed={item.collapsed} height={openHeight(item, fontScale)}>
          {row}
        </CollapsibleRow>
      ) : (
        row
      )}
    </SlidingRow>
  );
});

function Row({ item, today }: Pick<RowProps, 'item' | 'today'>) {
  switch (item.kind) {
    case 'heading':
      return <SectionHeading label={item.label} leading={item.leading} />;
    case 'folder':
      return <FolderListRow folder={item.folder} count={item.count} open={item.open} />;
    case 'empty-folder':
      return <EmptyFolderRow />;
    case 'thread': {
      const { thread, active, running, indented } = item;
      return (
        <ThreadListRow sidebar thread={thread} active={active} running={running} indented={indented} today={today} />
      );
    }
  }
}
