/*
 * Draws a fixed-height pill in the theme's primary colour around a label that arrives already
 * worded. Its 14-high text may grow by 1.2 times at most, to 16.8, so it still fits the pill's
 * height of 18.
 */
import { Text, View } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';

/** By how much limits are raised, such as "2×". */
export function BoostChip({ label }: { label: string }) {
  const styles = useStyles();
  return (
    <View style={styles.chip}>
      <Text maxFontSizeMultiplier={1.2} style={styles.label}>
        {label}
      </Text>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  chip: {
    minWidth: 26,
    height: 18,
    paddingHorizontal: 6,
    borderRadius: 9,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.primary,
  },
  label: {
    fontSize: 11,
    lineHeight: 14,
    fontWeight: '700',
    fontVariant: ['tabular-nums'],
    color: colors.primaryForeground,
  },
}));
