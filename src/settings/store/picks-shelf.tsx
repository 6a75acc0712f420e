/*
 * Lays out the picks as a strip of cards, each of which opens its entry when pressed and carries
 * its own button for getting it. The shelf passes the callbacks on unchanged and turns the set of
 * busy ids into one flag per card. A memoised card can then skip the redraw when another card
 * becomes busy, as long as the parent keeps the callbacks and entries the same.
 */
import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Strip } from '@/controls/strip';
import { createThemedStyles } from '@/foundation/theme/theme';
import type { StoreEntry } from '@/store/entries';
import { GetButton } from '@/store/get-button';
import { StoreLogo } from '@/store/logo-tile';
import { GUTTER } from '@/store/row-metrics';

import { aboutLine, ListingName } from './listing-name';

interface Actions {
  onOpen: (entryId: string) => void;
  onGet: (entry: StoreEntry) => void;
}

interface PicksShelfProps extends Actions {
  picks: readonly StoreEntry[];
  /**
   * Ids of the entries at work. A change needs a new set: memo compares references, so adding to
   * the old one would not redraw the shelf.
   */
  busy: ReadonlySet<string>;
}

/** Today's picks, side by side. */
export const PicksShelf = memo(function PicksShelf({ picks, busy, ...actions }: PicksShelfProps) {
  return (
    <Strip contentContainerStyle={shelf.row} style={shelf.strip}>
      {picks.map((entry) => (
        <PickCard key={entry.id} entry={entry} busy={busy.has(entry.id)} {...actions} />
      ))}
    </Strip>
  );
});

const PickCard = memo(function PickCard({ entry, busy, onOpen, onGet }: Actions & { entry: StoreEntry; busy: boolean }) {
  const styles = useStyles();
  return (
    <View style={styles.card}>
      {/* Lies under the button, not around it: each is then reached by itself. */}
      <Pressable
        role="button"
        aria-label={`${entry.name}, ${aboutLine(entry)}`}
        onPress={() => onOpen(entry.id)}
        style={({ pressed }) => [styles.face, pressed && styles.held]}
      >
        <StoreLogo entry={entry} size={64} />
        <View>
          <ListingName entry={entry} />
          <Text numberOfLines={2} style={styles.about}>
            {aboutLine(entry)}
          </Text>
        </View>
      </Pressable>
      <View style={styles.get}>
        <GetButton entry={entry} busy={busy} onGet={onGet} onOpen={onOpen} />
      </View>
    </View>
  );
});

/**
 * The gutter is padding of the content, not of the strip, so cards can scroll through it to the
 * strip's edge.
 */
const shelf = StyleSheet.create({
  // As wide as the page, which would else make room for all cards beyond its edge.
  strip: { flexGrow: 0, alignSelf: 'stretch' },
  row: { paddingHorizontal: GUTTER, gap: 12, alignItems: 'flex-start' },
});

/**
 * The text below the name keeps room for two lines of 20 even when it is shorter, so cards come
 * out equally tall at the default text size. The get button is taken out of the layout and sits in
 * the corner to the right of the logo.
 */
const useStyles = createThemedStyles((colors) => ({
  card: { width: 264, borderRadius: 22, borderCurve: 'continuous', overflow: 'hidden', backgroundColor: colors.sheetCard },
  face: { padding: 16, gap: 12 },
  held: { backgroundColor: colors.hover },
  about: { minHeight: 40, marginTop: 2, fontSize: 14, lineHeight: 20, color: colors.foregroundMuted },
  get: { position: 'absolute', top: 26, right: 16 },
}));
