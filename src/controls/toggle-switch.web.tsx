import { Pressable, StyleSheet, View, type ViewStyle } from 'react-native';

import { duration } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useColors } from '@/foundation/theme/theme';

import type { ToggleSwitch as phone, ToggleSwitchProps } from './toggle-switch';

/** Browsers have no switch of their own. */
export const ToggleSwitch = (({ value, onChange, accessibilityLabel }: ToggleSwitchProps) => {
  const { primary, primaryForeground, input, switchThumb } = useColors();
  const moving = useReducedMotion() ? undefined : styles.moving;
  return (
    <Pressable
      role="switch"
      aria-checked={value}
      aria-label={accessibilityLabel}
      onPress={() => onChange(!value)}
      hitSlop={8}
      style={[styles.track, moving, { backgroundColor: value ? primary : input }]}
    >
      <View
        style={[
          styles.thumb,
          moving,
          value
            ? { backgroundColor: primaryForeground, transform: [{ translateX: TRAVEL }] }
            : { backgroundColor: switchThumb },
        ]}
      />
    </Pressable>
  );
}) satisfies typeof phone;

const HEIGHT = 30;
const EDGE = 2;
const TRAVEL = 20;

const styles = StyleSheet.create({
  track: { width: HEIGHT + TRAVEL, height: HEIGHT, flexShrink: 0, padding: EDGE, borderRadius: HEIGHT / 2 },
  thumb: { width: HEIGHT - 2 * EDGE, height: HEIGHT - 2 * EDGE, borderRadius: HEIGHT / 2 },
  moving: {
    transitionProperty: 'transform, background-color',
    transitionDuration: `${duration.fast}ms`,
  } as ViewStyle,
});
