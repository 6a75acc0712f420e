/*
 * Centres an icon above a one-line label, filling the card that holds it. When `arriving` is set
 * at first, the tile enters with the `windowIn` animation.
 */
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import Animated from 'react-native-reanimated';

import { Icon, type IconPair } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';

import { windowIn } from './window-in';

interface Props {
  icon: IconPair;
  label: string;
  /** Read once: it comes in after something else. */
  arriving?: boolean;
}

/** The face of a card that has nothing to preview. */
export function QuietTile({ icon, label, arriving = false }: Props) {
  const { foregroundMuted } = useColors();
  // The function runs on the first render only, so a later change of `arriving` neither starts an
  // entrance nor takes one away.
  const [entrance] = useState(() => (arriving ? windowIn : undefined));
  return (
    <Animated.View entering={entrance} style={styles.tile}>
      <Icon {...icon} size={28} ink="foregroundMuted" />
      <Text numberOfLines={1} maxFontSizeMultiplier={1.4} style={[styles.label, { color: foregroundMuted }]}>
        {label}
      </Text>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  tile: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 10 },
  label: { fontSize: 12.5, lineHeight: 16 },
});
