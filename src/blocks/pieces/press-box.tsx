import type { ReactNode } from 'react';
import { Pressable, StyleSheet, type StyleProp, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';

import { tap } from '@/foundation/haptics';
import { usePress } from '@/foundation/press';

import type { UiAction } from '../frame/ui-action';
import { useBlockInks } from '../frame/use-block-inks';

interface Props {
  action: UiAction;
  /** Places the box where it stands. */
  place?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
  /** The scale while it is held. */
  scaleTo?: number;
  accessibilityLabel?: string;
  children: ReactNode;
}

/** Runs an action when what it holds is pressed. */
export function PressBox({ action, place, style, scaleTo = 0.985, accessibilityLabel, children }: Props) {
  const { hoverStrong } = useBlockInks();
  const { handlers, scaleStyle, washStyle } = usePress({ scaleTo, haptic: false });
  return (
    <Animated.View style={[place, scaleStyle]}>
      <Pressable
        {...handlers}
        accessibilityRole={action.leads === 'link' ? 'link' : 'button'}
        aria-label={accessibilityLabel}
        aria-disabled={action.disabled}
        disabled={action.disabled}
        onPress={() => {
          tap();
          action.press();
        }}
        style={[styles.box, style]}
      >
        <Animated.View style={[styles.wash, { backgroundColor: hoverStrong }, washStyle]} />
        {children}
      </Pressable>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  box: { flexGrow: 1, overflow: 'hidden' },
  wash: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
});
