import { View } from 'react-native';

import { Shimmer } from '@/controls/shine/shimmer';
import { createThemedStyles } from '@/foundation/theme/theme';
import { radius, spacing } from '@/foundation/theme/tokens';

/** How wide the grey shapes of each turn are, in points or as a share of the column. */
const TURNS = [
  { sent: 224, lines: ['100%', '92%', '64%'], card: false },
  { sent: 160, lines: ['88%', '100%', '96%', '42%'], card: true },
  { sent: 288, lines: ['94%', '70%'], card: false },
] as const;

/** The outline of a thread that is still loading. */
export function ThreadSkeleton({ shimmer = true }: { shimmer?: boolean }) {
  return (
    <View accessible role="progressbar" aria-label="Loading thread">
      <Shimmer active={shimmer} ground="background">
        {TURNS.map((turn) => (
          <Turn key={turn.sent} {...turn} />
        ))}
      </Shimmer>
    </View>
  );
}

function Turn({ sent, lines, card }: (typeof TURNS)[number]) {
  const styles = useStyles();
  return (
    <View style={styles.turn}>
      <View style={[styles.block, styles.sent, { width: sent }]} />
      <View style={styles.lines}>
        {lines.map((width) => (
          <View key={width} style={[styles.block, styles.line, { width }]} />
        ))}
      </View>
      {card && <View style={[styles.block, styles.card]} />}
    </View>
  );
}

const useStyles = createThemedStyles((colors, { pictured }) => ({
  turn: { paddingTop: spacing.xl },
  block: { backgroundColor: pictured ? colors.bubble : colors.secondary },
  sent: { alignSelf: 'flex-end', height: 40, maxWidth: '80%', borderRadius: radius.card },
  lines: { gap: 14, marginTop: spacing.xl },
  line: { height: 14, borderRadius: 7 },
  card: { width: '100%', maxWidth: 400, height: 56, marginTop: 20, borderRadius: 12 },
}));
