/*
 * Shows a diagram's text in a box of fixed height that scrolls down, with a row inside it that
 * scrolls sideways. The line height, padding and largest text scale come from the module that also
 * supplies the card's text height, so that both use the same numbers.
 */
import { ScrollView, Text, View } from 'react-native';

import { SideScroll } from '@/controls/side-scroll';
import { MONO } from '@/foundation/theme/mono';
import { createThemedStyles } from '@/foundation/theme/theme';

import { SOURCE_LINE, SOURCE_PADDING, SOURCE_TEXT_SCALE } from './source-height';
import { shownSource } from './source-sharing';

/**
 * The height sits on a plain view around the scroll view, which is thereby bounded and scrolls
 * longer text inside.
 */
export function DiagramSource({ source, height }: { source: string; height: number }) {
  const styles = useStyles();
  return (
    <View style={{ height }}>
      <ScrollView
        nestedScrollEnabled
        scrollsToTop={false}
        scrollsChildToFocus={false}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.column}
      >
        <SideScroll style={styles.row}>
          <Text selectable maxFontSizeMultiplier={SOURCE_TEXT_SCALE} style={styles.text}>
            {shownSource(source)}
          </Text>
        </SideScroll>
      </ScrollView>
    </View>
  );
}

/**
 * The writing direction is set because diagram code reads from left to right in any language.
 */
const useStyles = createThemedStyles((colors) => ({
  column: { paddingVertical: SOURCE_PADDING },
  row: { paddingHorizontal: 12 },
  text: {
    fontFamily: MONO,
    fontSize: 12.5,
    lineHeight: SOURCE_LINE,
    writingDirection: 'ltr',
    color: colors.foregroundSoft,
  },
}));
