import { memo, useState } from 'react';
import { Platform, Pressable, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';
import { LazyVStack } from '@/kit/lazy-stack';
import type { StoreEntry } from '@/store/entries';
import { GetButton } from '@/store/get-button';
import { StoreLogo } from '@/store/logo-tile';
import { GUTTER, LOGO_GAP, ROW_HEIGHT, ROW_LOGO, ROW_PADDING } from '@/store/row-metrics';

import { aboutLine, ListingName } from './listing-name';

/** A store of more entries is drawn bit by bit. */
const MOST_AT_ONCE = 60;

interface StoreListProps {
  entries: readonly StoreEntry[];
  storeSize: number;
  busy: ReadonlySet<string>;
  onOpen: (entryId: string) => void;
  onGet: (entry: StoreEntry) => void;
}

export function StoreList({ entries, storeSize, busy, onOpen, onGet }: StoreListProps) {
  const [isLong] = useState(storeSize > MOST_AT_ONCE);
  const row = (entry: StoreEntry, index: number) => (
    <StoreRow
      key={entry.id}
      entry={entry}
      busy={busy.has(entry.id)}
      last={index === entries.length - 1}
      onOpen={onOpen}
      onGet={onGet}
    />
  );
  if (!isLong) return entries.map(row);
  return (
    <LazyVStack.ForEach data={entries} keyExtractor={({ id }) => id} estimatedItemSize={ROW_HEIGHT}>
      {({ item, index }) => row(item, index)}
    </LazyVStack.ForEach>
  );
}

interface StoreRowProps extends Pick<StoreListProps, 'onOpen' | 'onGet'> {
  entry: StoreEntry;
  busy: boolean;
  last: boolean;
}

const StoreRow = memo(function StoreRow({ entry, busy, last, onOpen, onGet }: StoreRowProps) {
  const styles = useStyles();
  return (
    <View style={styles.wide}>
      <View style={styles.row}>
        <Pressable
          role="button"
          aria-label={`${entry.name}, ${aboutLine(entry)}`}
          onPress={() => onOpen(entry.id)}
          style={({ pressed }) => [styles.main, pressed && styles.held]}
        >
          <StoreLogo entry={entry} size={ROW_LOGO} />
          <View style={styles.words}>
            <ListingName entry={entry} />
            <Text numberOfLines={2} style={styles.about}>
              {aboutLine(entry)}
            </Text>
          </View>
        </Pressable>
        <GetButton entry={entry} busy={busy} onGet={onGet} onOpen={onOpen} />
      </View>
      {!last && <View style={styles.line} />}
    </View>
  );
});

const useStyles = createThemedStyles((colors) => ({
  // Browsers paint a scrolled list anew without looking into the rows that are out of sight.
  wide: { alignSelf: 'stretch', ...(Platform.OS === 'web' && ({ contain: 'paint' } as ViewStyle)) },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: LOGO_GAP,
    paddingHorizontal: GUTTER,
    paddingVertical: ROW_PADDING,
  },
  main: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: LOGO_GAP },
  held: { opacity: 0.6 },
  words: { flex: 1, minWidth: 0, gap: 1 },
  about: { fontSize: 14, lineHeight: 19, color: colors.foregroundMuted },
  line: { height: StyleSheet.hairlineWidth, marginLeft: GUTTER + ROW_LOGO + LOGO_GAP, backgroundColor: colors.border },
}));
