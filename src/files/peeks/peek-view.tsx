/*
 * Draws each block as one text, with its marker beside it if it has one. A block's `kind` picks
 * both its line limit and its style, so a new kind needs an entry in `MOST_LINES` and in the
 * styles.
 */
import { Text, View } from 'react-native';

import { MONO } from '@/foundation/theme/mono';
import { createThemedStyles } from '@/foundation/theme/theme';

import type { PeekBlock } from './document-peek';
import { CODE_SIZE, PAD_TOP, PAD_X } from './measures';

/**
 * Counted after wrapping, so that one long paragraph can't push the other blocks off the page.
 */
const MOST_LINES: Record<PeekBlock['kind'], number> = { heading: 2, item: 2, quote: 2, code: 1, text: 3 };

/** The opening of a document, as plain blocks. */
export function PeekView({ peek }: { peek: readonly PeekBlock[] }) {
  const styles = useStyles();
  return (
    <View style={styles.page}>
      {peek.map(({ kind, text, marker }, index) => {
        // `fill` gives an item the width that its marker leaves. Without a marker the text stands
        // directly in the column, where `flex: 1` would act on its height instead.
        const words = (
          <Text key={index} numberOfLines={MOST_LINES[kind]} style={[styles[kind], marker !== undefined && styles.fill]}>
            {text}
          </Text>
        );
        if (marker === undefined) return words;
        // The outermost element of the list is the one whose key counts, so here the row needs its
        // own.
        return (
          <View key={index} style={styles.row}>
            <Text style={styles.marker}>{marker}</Text>
            {words}
          </View>
        );
      })}
    </View>
  );
}

const useStyles = createThemedStyles((colors) => {
  const small = { fontSize: 13, lineHeight: 19 };
  return {
    page: { position: 'absolute', top: PAD_TOP, left: PAD_X, right: PAD_X, gap: 6 },
    row: { flexDirection: 'row', gap: 6 },
    fill: { flex: 1 },
    marker: { ...small, color: colors.foregroundMuted },
    heading: { fontSize: 14.5, lineHeight: 20, fontWeight: '600', color: colors.foreground },
    item: { ...small, color: colors.foregroundSoft },
    quote: { ...small, color: colors.foregroundMuted },
    code: { fontFamily: MONO, fontSize: CODE_SIZE, color: colors.foregroundSoft },
    text: { ...small, color: colors.foregroundSoft },
  };
});
