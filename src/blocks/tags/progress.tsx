/*
 * Shows a bar filled to a share of its track, with a label and words for the amount above it.
 * progressOf derives both the share and the words from the node, the scope and the live state, and
 * the view only draws them. The whole is one accessible element, so a screen reader gets a single
 * progress bar and not separate texts.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

import { toneOf } from '../attributes';
import { useUiRuntime, type UiPartProps } from '../frame/runtime';
import { useUiText } from '../frame/ui-text';
import { useBlockInks } from '../frame/use-block-inks';
import { type } from '../measures';
import { progressOf } from '../progress';
import { titleOf } from '../synonyms';

export function UiProgress({ node, style }: UiPartProps) {
  const { scope, live } = useUiRuntime();
  const { foregroundSoft, foregroundMuted, primary } = useColors();
  const inks = useBlockInks();
  const label = useUiText()(titleOf(node));
  // The share is used as a percentage: unrounded for the width of the bar, rounded for
  // aria-valuenow. A share of 66.6 draws 66.6% and reports 67.
  const { share, words } = progressOf(node, scope, live);
  const tone = toneOf(node.attrs.get('tone'));
  // Only the spoken label falls back to 'Progress'. An empty visible label still takes its place
  // in the line, which keeps the words at the far end.
  return (
    <View
      accessible
      role="progressbar"
      aria-label={label || 'Progress'}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(share)}
      aria-valuetext={words}
      style={[{ gap: 7 }, style]}
    >
      <View style={styles.line}>
        <Text numberOfLines={1} style={[styles.label, { color: foregroundSoft }]}>
          {label}
        </Text>
        <Text numberOfLines={1} style={[styles.words, { color: foregroundMuted }]}>
          {words}
        </Text>
      </View>
      <View style={[styles.track, { backgroundColor: inks.hoverStrong }]}>
        <View style={[styles.bar, { width: `${share}%`, backgroundColor: tone ? inks.tones[tone].tone : primary }]} />
      </View>
    </View>
  );
}

/**
 * The label gives way first when the line is too narrow, while the words keep their width up to
 * 60% of it.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: 12 },
  label: { ...type.label, flexShrink: 1 },
  words: { ...type.label, flexShrink: 0, maxWidth: '60%', fontVariant: ['tabular-nums'] },
  track: { height: 6, borderRadius: 3, overflow: 'hidden' },
  bar: { height: 6, borderRadius: 3 },
});
