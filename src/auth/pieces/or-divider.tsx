/*
 * Draws "or" between two thin lines, hidden from screen readers, and moves smoothly when the
 * layout around it changes.
 */
import { Text, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { REFLOW } from '@/controls/form/message-motion';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

export function OrDivider() {
  const styles = useStyles();
  return (
    <Animated.View layout={REFLOW} aria-hidden style={styles.line}>
      <View style={styles.rule} />
      <Text style={styles.word}>or</Text>
      <View style={styles.rule} />
    </Animated.View>
  );
}

/**
 * Both rules have flex 1, so they share equally what the word leaves and keep it centred.
 */
const useStyles = createThemedStyles((colors) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  rule: { flex: 1, height: 1, backgroundColor: colors.border },
  word: { ...typography.footnote, color: colors.foregroundMuted },
}));
