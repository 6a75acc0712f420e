/*
 * Draws the card that lists an optional title and a row for each value, with the value pushed to
 * the right edge. It holds no state and chooses nothing: the readout comes in finished, and memo
 * skips the render while the readout object and both colours stay the same.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { tellingGround } from '@/foundation/telling-ground';
import { typography } from '@/foundation/theme/tokens';

import type { Readout } from './readouts';

/**
 * Caps how far the system's font size enlarges the words, since the card gets no wider than 240.
 */
const MOST_SCALE = 1.3;

interface ChartReadoutProps {
  readout: Readout;
  /** Of the card, and of its words. */
  fill: string;
  ink: string;
}

/** The values at the place that a finger reads. */
export const ChartReadout = memo(function ChartReadout({ readout, fill, ink }: ChartReadoutProps) {
  // Marks need both keyed and a color of the line's own, so one line can lack its mark while the
  // others have theirs.
  const { title, lines, keyed } = readout;
  const words = { maxFontSizeMultiplier: MOST_SCALE, numberOfLines: 1 };
  return (
    <View style={[styles.card, { backgroundColor: fill }]}>
      {title !== '' && (
        <Text {...words} style={[styles.title, { color: ink }]}>
          {title}
        </Text>
      )}
      {lines.map(({ key, label, value, color }) => (
        <View key={key} style={styles.line}>
          {keyed && color && <View style={[styles.mark, tellingGround(color)]} />}
          <Text {...words} style={[styles.label, { color: ink }]}>
            {label}
          </Text>
          <Text {...words} style={[styles.value, { color: ink }]}>
            {value}
          </Text>
        </View>
      ))}
    </View>
  );
});

const styles = StyleSheet.create({
  card: { minWidth: 128, maxWidth: 240, borderRadius: 8, paddingHorizontal: 10, paddingVertical: 8, gap: 2 },
  title: { ...typography.caption, fontWeight: '500', marginBottom: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  mark: { width: 10, height: 3, borderRadius: 1.5 },
  label: { ...typography.caption, flexShrink: 1, maxWidth: 160, opacity: 0.7 },
  // With the gap of the line 12 points from the label.
  value: { ...typography.caption, fontWeight: '500', fontVariant: ['tabular-nums'], marginLeft: 'auto', paddingLeft: 4 },
});
