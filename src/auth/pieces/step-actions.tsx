/*
 * Lays small actions out in a row and animates it to its new place when the layout changes.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';

import { REFLOW } from '@/controls/form/message-motion';
import { FIELD_INSET } from '@/controls/form/text-field';
import { spacing } from '@/foundation/theme/tokens';

/** The small actions under a code input. */
export function StepActions({ children }: { children: ReactNode }) {
  return (
    <Animated.View layout={REFLOW} style={styles.row}>
      {children}
    </Animated.View>
  );
}

/**
 * Two actions stand at opposite ends; when they don't fit on one line they wrap, and `rowGap`
 * parts the lines.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    rowGap: spacing.md,
    columnGap: spacing.xl,
    paddingHorizontal: FIELD_INSET,
  },
});
