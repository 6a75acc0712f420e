import { useState, type ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { useStepStyles } from '@/controls/step/step-styles';
import { tap } from '@/foundation/haptics';
import { saidAs } from '@/platform/said-as';

interface StepFrameProps {
  children?: ReactNode;
  /** What assistive technology reads in place of the row's own words. A row that can be pressed needs it. */
  label?: string;
  onPress?: () => void;
  /** Whether what the row folds out is open. */
  expanded?: boolean;
}

/**
 * The one line of a step, as wide as its words. The button lies over the words, not around them: a row that gets
 * something to press while it is on screen keeps its views, and all that moves in them.
 */
export function StepFrame({ children, label, onPress, expanded }: StepFrameProps) {
  const styles = useStepStyles();
  const [isPressed, setIsPressed] = useState(false);
  return (
    <View style={styles.bleed}>
      <View
        {...(!onPress && label !== undefined && saidAs(label))}
        style={[styles.capped, isPressed && frame.pressed]}
      >
        <View aria-hidden={onPress !== undefined} style={styles.row}>
          {children}
        </View>
        {onPress && (
          <Pressable
            role="button"
            aria-label={label}
            aria-expanded={expanded}
            onPressIn={() => setIsPressed(true)}
            onPressOut={() => setIsPressed(false)}
            onPress={() => {
              tap();
              onPress();
            }}
            style={StyleSheet.absoluteFill}
          />
        )}
      </View>
    </View>
  );
}

const frame = StyleSheet.create({ pressed: { opacity: 0.5 } });
