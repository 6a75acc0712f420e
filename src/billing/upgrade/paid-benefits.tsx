import IconCheck from '@tabler/icons-react-native/IconCheck';
import { useState } from 'react';
import { Text, useWindowDimensions, View } from 'react-native';

import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

const COLUMN_GAP = 12;
/** A narrower column, at the usual text size, would break its lines too often. */
const LEAST_COLUMN = 150;
const TEXT_SCALE = { maxFontSizeMultiplier: 1.3 };

/** What all paid plans have in common, in two columns where there is room. */
export function PaidBenefits({ benefits }: { benefits: readonly string[] }) {
  const styles = useStyles();
  const { fontScale } = useWindowDimensions();
  const [width, setWidth] = useState(0);
  if (benefits.length === 0) return null;
  const column = Math.floor((width - COLUMN_GAP) / 2);
  const itemWidth = width > 0 && column / fontScale >= LEAST_COLUMN ? column : '100%';
  return (
    <View style={styles.section}>
      <Text role="heading" aria-level={2} {...TEXT_SCALE} style={styles.heading}>
        Every paid plan includes
      </Text>
      <View onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)} style={styles.list}>
        {benefits.map((benefit) => (
          <View key={benefit} style={[styles.item, { width: itemWidth }]}>
            <View style={styles.mark}>
              <Icon sf="checkmark" fallback={IconCheck} size={13} weight="semibold" ink="foreground" />
            </View>
            <Text {...TEXT_SCALE} style={styles.text}>
              {benefit}
            </Text>
          </View>
        ))}
      </View>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  section: { gap: spacing.sm },
  heading: { ...typography.footnote, fontWeight: '600', color: colors.foreground },
  list: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 8, columnGap: COLUMN_GAP },
  item: { flexDirection: 'row', gap: 6 },
  mark: { height: 18, justifyContent: 'center' },
  text: { ...typography.footnote, flex: 1, color: colors.foregroundSoft },
}));
