import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { useStepStyles } from '@/controls/step/step-styles';
import { tap } from '@/foundation/haptics';

interface StepPressProps {
  children?: ReactNode;
  onPress?: () => void;
  disabled?: boolean;
  /** Whether what the row folds out is open. */
  expanded?: boolean;
  accessibilityLabel?: string;
}

/** The one row of a step that can be pressed. It is as wide as its words. */
export function StepPress({ children, onPress, disabled = false, expanded, accessibilityLabel }: StepPressProps) {
  const styles = useStepStyles();
  return (
    <View style={styles.bleed}>
      <View style={styles.capped}>
        <Pressable
          accessibilityRole={disabled ? 'text' : 'button'}
          aria-label={accessibilityLabel}
          aria-expanded={disabled ? undefined : expanded}
          disabled={disabled}
          onPress={() => {
            tap();
            onPress?.();
          }}
          style={({ pressed }) => [styles.row, pressed && pressing.row]}
        >
          {children}
        </Pressable>
      </View>
    </View>
  );
}

/** The same row when there is nothing to press. */
export function StepFrame({ children }: { children?: ReactNode }) {
  const styles = useStepStyles();
  return (
    <View style={styles.bleed}>
      <View style={styles.capped}>
        <View style={styles.row}>{children}</View>
      </View>
    </View>
  );
}

const pressing = StyleSheet.create({ row: { opacity: 0.5 } });
