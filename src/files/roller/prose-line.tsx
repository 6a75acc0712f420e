/*
 * Draws one row from its look: the runs become nested texts, with a marker before an item and a
 * bar before a quote. A blank row draws nothing. Being memoised, a row is drawn again only when it
 * gets another `look` object or the theme changes.
 */
import { memo } from 'react';
import { Text, View } from 'react-native';

import { MONO } from '@/foundation/theme/mono';
import { createThemedStyles } from '@/foundation/theme/theme';

import { CODE_SIZE } from '../peeks/measures';
import type { ProseLook } from './roller-rows';

/** One row of a document that is being written. */
export const ProseLine = memo(function ProseLine({ look: { kind, runs = [], marker, continued } }: { look: ProseLook }) {
  const styles = useStyles();
  if (kind === 'blank') return null;
  // Keeps to a single line: words that are too wide shrink instead of wrapping, and the system's
  // text size has no effect, so the row stays as high as planned.
  const words = (
    <Text numberOfLines={1} adjustsFontSizeToFit maxFontSizeMultiplier={1} style={[styles.words, styles[kind]]}>
      {runs.map(({ text, bold, italic, code }, index) => (
        <Text key={index} style={[bold && styles.bold, italic && styles.italic, code && styles.mono]}>
          {text}
        </Text>
      ))}
    </Text>
  );
  // A continued item has an empty marker rather than none, which keeps the column of 16 points and
  // lines its words up with the row above. An item without a marker gets a bullet.
  if (kind === 'item') {
    return (
      <View style={styles.row}>
        <Text numberOfLines={1} maxFontSizeMultiplier={1} style={styles.marker}>
          {continued ? '' : (marker ?? '•')}
        </Text>
        {words}
      </View>
    );
  }
  if (kind === 'quote') {
    return (
      <View style={styles.row}>
        <View style={styles.bar} />
        {words}
      </View>
    );
  }
  return words;
});

/**
 * `minWidth: 0` matters on the web, where a flex child otherwise won't get narrower than its
 * content. Nested texts inherit what they don't set, so bold in a heading keeps the heading's size
 * while code brings its own.
 */
const useStyles = createThemedStyles((colors) => ({
  row: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 4 },
  words: { flex: 1, minWidth: 0, fontSize: 13 },
  heading: { fontSize: 14.5, fontWeight: '600', color: colors.foreground },
  item: { color: colors.foregroundSoft },
  quote: { fontStyle: 'italic', color: colors.foregroundMuted },
  code: { fontFamily: MONO, fontSize: CODE_SIZE, color: colors.foregroundSoft },
  text: { color: colors.foregroundSoft },
  marker: { width: 16, fontSize: 13, color: colors.foregroundMuted },
  bar: { width: 2, height: 14, marginRight: 4, borderRadius: 1, backgroundColor: colors.input },
  bold: { fontWeight: '600', color: colors.foreground },
  italic: { fontStyle: 'italic' },
  mono: { fontFamily: MONO, fontSize: CODE_SIZE },
}));
