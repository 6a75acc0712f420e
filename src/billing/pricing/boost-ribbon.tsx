/*
 * Turns the live boost into a small pill: a chip with the factor, then one line of text. The hook
 * makes the words and the component only draws them, so a screen can ask for the ribbon first and
 * leave it out when the answer is null.
 */
import { Text, View } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { formatBoost } from '../boost';
import { BoostChip } from '../boost-chip';
import { useLiveBoost } from '../use-live-boost';

export interface Ribbon {
  /** Such as "2×". */
  factor: string;
  label: string;
}

/** Tells that limits are raised just now. */
export function BoostRibbon({ factor, label }: Ribbon) {
  const styles = useStyles();
  return (
    <View style={styles.pill}>
      <BoostChip label={factor} />
      <Text numberOfLines={1} style={styles.label}>
        {label}
      </Text>
    </View>
  );
}

export function useBoostRibbon(): Ribbon | null {
  const live = useLiveBoost();
  if (!live) return null;
  // `until` is put in as it stands, so it has to read as the end of "Limits boosted …"; without it
  // the label stops after "boosted".
  return {
    factor: formatBoost(live.boost.boost),
    label: live.until ? `Limits boosted ${live.until}` : 'Limits boosted',
  };
}

const useStyles = createThemedStyles((colors) => ({
  pill: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    height: 32,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingLeft: 7,
    paddingRight: 14,
    borderRadius: 16,
    backgroundColor: colors.sheetCard,
  },
  label: { ...typography.footnote, flexShrink: 1, fontWeight: '600', color: colors.foreground },
}));
