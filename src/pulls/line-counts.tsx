/*
 * Draws the counts of added and removed lines side by side, in the inks of the current colour
 * scheme.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useTheme } from '@/foundation/theme/theme';

import { DIFF_INKS } from './diff-inks';

/**
 * A figure of size 14 grows to 19.6 at most.
 */
const TEXT_SCALE = 1.4;

interface LineCountsProps {
  added: number;
  removed: number;
  size?: number;
  /** How far the figures grow with the person's text size. */
  textScale?: number;
}

/** How many lines came and went. Nothing when none did. */
export function LineCounts({ added, removed, size = 12.5, textScale = TEXT_SCALE }: LineCountsProps) {
  const inks = DIFF_INKS[useTheme().scheme];
  if (added <= 0 && removed <= 0) return null;
  const figure = (text: string, color: string) => (
    <Text maxFontSizeMultiplier={textScale} style={[styles.figure, { color, fontSize: size, lineHeight: size + 6 }]}>
      {text}
    </Text>
  );
  // Comparing with 0 yields false, which draws nothing; a bare 0 would be text outside a `Text`,
  // which React Native refuses. 3 added and 0 removed give '+3' alone.
  return (
    <View style={styles.counts}>
      {added > 0 && figure(`+${added}`, inks.added)}
      {removed > 0 && figure(`−${removed}`, inks.removed)}
    </View>
  );
}

const styles = StyleSheet.create({
  counts: { flexDirection: 'row', gap: 6, flexShrink: 0 },
  figure: { fontWeight: '500', fontVariant: ['tabular-nums'] },
});
