/*
 * Pins its children to the bottom edge, with padding for the resting gap and the side insets, and
 * shifts the whole dock as the keyboard moves.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { DOCK_KEYBOARD_GAP, useShellInsets } from '@/app-state/shell-geometry';
import { useKeyboardLift } from '@/foundation/keyboard-lift';
import { spacing } from '@/foundation/theme/tokens';

interface Props {
  /** From the window's bottom while the keyboard is closed. */
  restingBottom: number;
  children: ReactNode;
}

/** Holds the composer at the bottom of the chat, and above the keyboard. */
export function ComposerDock({ restingBottom, children }: Props) {
  const { left, right } = useShellInsets();
  const { height, progress } = useKeyboardLift();
  // The padding stays while the keyboard is up, so the shift takes it back in step with progress.
  // With height -300, restingBottom 34 and a gap of 8 the shift ends at -274, which leaves the
  // composer 308 above the bottom.
  const lift = useAnimatedStyle(() => ({
    transform: [{ translateY: height.get() + progress.get() * (restingBottom - DOCK_KEYBOARD_GAP) }],
  }));

  return (
    <Animated.View
      pointerEvents="box-none"
      style={[
        styles.dock,
        { paddingBottom: restingBottom, paddingLeft: left + spacing.md, paddingRight: right + spacing.md },
        lift,
      ]}
    >
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({ dock: { position: 'absolute', left: 0, right: 0, bottom: 0 } });
