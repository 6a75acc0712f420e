/*
 * Splits the press between two views: the hook's handlers sit on the inner pressable, its animated
 * scale on the outer view, so everything inside shrinks together.
 */
import type { ReactNode } from 'react';
import { Pressable, type AccessibilityRole, type StyleProp, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';

import { usePress } from '@/foundation/press';

interface PressableScaleProps {
  children?: ReactNode;
  onPress?: () => void;
  /**
   * When left out, the pressable gets none either, and a long hold still ends as an ordinary
   * press.
   */
  onLongPress?: () => void;
  delayLongPress?: number;
  disabled?: boolean;
  /**
   * Goes to the inner pressable, so a `flex` here works only within the scaling wrapper.
   */
  style?: StyleProp<ViewStyle>;
  /** The scale while it is held. */
  scaleTo?: number;
  haptic?: boolean;
  accessibilityRole?: AccessibilityRole;
  accessibilityLabel?: string;
}

/** A pressable that shrinks a little, with all it holds, while it is held. */
export function PressableScale({
  children,
  onPress,
  onLongPress,
  delayLongPress,
  disabled = false,
  style,
  scaleTo = 0.97,
  haptic = true,
  accessibilityRole = 'button',
  accessibilityLabel,
}: PressableScaleProps) {
  const { handlers, scaleStyle, tapped } = usePress({ scaleTo, haptic });
  return (
    <Animated.View style={scaleStyle}>
      <Pressable
        {...handlers}
        accessibilityRole={accessibilityRole}
        aria-label={accessibilityLabel}
        aria-disabled={disabled}
        disabled={disabled}
        delayLongPress={delayLongPress}
        onPress={() => {
          tapped();
          onPress?.();
        }}
        onLongPress={
          onLongPress &&
          (() => {
            // The finger is still down when a long press fires. Without this the content would
            // stay shrunk while the callback does its work.
            handlers.onPressOut();
            onLongPress();
          })
        }
        style={style}
      >
        {children}
      </Pressable>
    </Animated.View>
  );
}
