import IconArrowDown from '@tabler/icons-react-native/IconArrowDown';
import { useEffect } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring, withTiming, type SharedValue } from 'react-native-reanimated';

import { useShellFrame } from '@/app-state/shell-geometry';
import { GlassSurface } from '@/controls/glass-surface';
import { ringAround } from '@/controls/ring-around';
import { Icon } from '@/foundation/icon';
import { useKeyboardLift } from '@/foundation/keyboard-lift';
import { duration, ease, spring } from '@/foundation/motion';
import { usePress } from '@/foundation/press';
import { useColors } from '@/foundation/theme/theme';
import { size, spacing } from '@/foundation/theme/tokens';

const JUMP_BUTTON = size.barButton;
/** How far the hidden button has sunk from its place. */
const JUMP_TUCK = JUMP_BUTTON + spacing.sm;
const REACH = 6;

interface JumpButtonProps {
  visible: boolean;
  onPress: () => void;
}

interface JumpDockProps extends JumpButtonProps {
  /** Room at the bottom for the composer, and the same as it animates. */
  bottom: number;
  liveBottom?: SharedValue<number>;
  /** The part of the keyboard's height by which the button does not rise. */
  keyboardOffset: number;
}

/** Holds the jump button above the composer and the keyboard. */
export function JumpDock({ bottom, liveBottom, keyboardOffset, ...button }: JumpDockProps) {
  const { left, right } = useShellFrame();
  const lift = useKeyboardLift();
  const rising = useAnimatedStyle(() => {
    const growth = (liveBottom?.get() ?? bottom) - bottom;
    return { transform: [{ translateY: lift.height.get() + lift.progress.get() * keyboardOffset - growth }] };
  });
  return (
    <Animated.View pointerEvents="box-none" style={[styles.dock, { bottom: bottom + spacing.sm, left, right }, rising]}>
      <JumpButton {...button} />
    </Animated.View>
  );
}

export function JumpButton({ visible, onPress }: JumpButtonProps) {
  const colors = useColors();
  const { handlers, scaleStyle, washStyle, tapped } = usePress({ scaleTo: 0.9 });
  const shown = useSharedValue(visible ? 1 : 0);
  useEffect(() => {
    shown.set(visible ? withSpring(1, spring.glide) : withTiming(0, { duration: duration.fast, easing: ease }));
  }, [shown, visible]);
  const arriving = useAnimatedStyle(() => ({
    opacity: shown.get(),
    transform: [{ translateY: (1 - shown.get()) * JUMP_TUCK }],
  }));

  return (
    <Animated.View style={[arriving, !visible && styles.untouchable]}>
      <Animated.View style={scaleStyle}>
        <Pressable
          {...handlers}
          role="button"
          aria-label="Scroll to bottom"
          aria-hidden={!visible}
          disabled={!visible}
          hitSlop={REACH}
          style={ringAround(JUMP_BUTTON / 2)}
          onPress={() => {
            tapped();
            onPress();
          }}
        >
          <GlassSurface radius={JUMP_BUTTON / 2} style={styles.face}>
            <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: colors.glassPress }, washStyle]} />
            <View style={styles.glyph}>
              <Icon sf="arrow.down" fallback={IconArrowDown} size={18} weight="semibold" ink="foreground" />
            </View>
          </GlassSurface>
        </Pressable>
      </Animated.View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  dock: { position: 'absolute', alignItems: 'center' },
  untouchable: { pointerEvents: 'none' },
  face: { width: JUMP_BUTTON, height: JUMP_BUTTON, overflow: 'hidden' },
  glyph: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
