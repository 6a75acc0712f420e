/*
 * Draws a switch for browsers out of a track and a thumb that slides over it. The caller holds the
 * value: a press reports the opposite through onChange, and the thumb moves when the new value
 * comes back as a prop. As a part of something larger it is a mere picture, without role, label or
 * press handling.
 */
import { Pressable, StyleSheet, View, type ViewStyle } from 'react-native';

import { duration } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useColors } from '@/foundation/theme/theme';
import { choiceKeys } from '@/platform/choice-keys';
import { layoutDirection } from '@/platform/layout-direction';

import type { ToggleSwitch as phone, ToggleSwitchProps } from './toggle-switch';

/** Browsers have no switch of their own. */
export const ToggleSwitch = (({ value, onChange, accessibilityLabel, disabled, part = false, inks }: ToggleSwitchProps) => {
  const { primary, primaryForeground, input, switchThumb } = useColors();
  // With reduced motion the transition is left out, so the thumb and the colours change at once.
  const moving = useReducedMotion() ? undefined : styles.moving;
  const track = [
    styles.track,
    moving,
    { backgroundColor: value ? (inks?.on ?? primary) : (inks?.off ?? input) },
    disabled && !part && styles.disabled,
  ];
  const thumb = (
    <View
      style={[
        styles.thumb,
        moving,
        value && { transform: [{ translateX: TRAVEL }] },
        { backgroundColor: inks?.thumb ?? (value ? primaryForeground : switchThumb) },
      ]}
    />
  );
  // A press goes to what it is a part of.
  if (part) return <View style={track}>{thumb}</View>;
  // The keys get their handler on the same condition as the press: a disabled switch answers to
  // neither, yet still tells screen readers its state.
  return (
    <Pressable
      role="switch"
      aria-checked={value}
      aria-label={accessibilityLabel}
      aria-disabled={disabled}
      disabled={disabled}
      {...(!disabled && choiceKeys(() => onChange(!value)))}
      onPress={() => onChange(!value)}
      hitSlop={8}
      style={track}
    >
      {thumb}
    </Pressable>
  );
}) satisfies typeof phone;

const HEIGHT = 30;
const EDGE = 2;
/**
 * The track is 30 + 20 = 50 wide. Less an edge of 2 on both sides and the thumb of 26, that leaves
 * 20 to travel, so the thumb ends as far from the right edge as it began from the left.
 */
const TRAVEL = 20;
const THUMB = HEIGHT - 2 * EDGE;

/** With forced colours browsers draw no backgrounds, but every border. */
const seenIfForced = (borderWidth: number) => ({ borderWidth, borderColor: 'transparent' });

/**
 * The track's border of 1 and its padding of EDGE - 1 add up to EDGE. The thumb's border of 13
 * fills its box of 26 from both sides, so it shows as a full disc where borders alone are drawn.
 * The track is laid out from left to right in every language, as the thumb's shift is always to
 * the right.
 */
const styles = StyleSheet.create({
  track: {
    ...layoutDirection('ltr'),
    width: HEIGHT + TRAVEL,
    height: HEIGHT,
    flexShrink: 0,
    ...seenIfForced(1),
    padding: EDGE - 1,
    borderRadius: HEIGHT / 2,
  },
  thumb: { ...seenIfForced(THUMB / 2), width: THUMB, height: THUMB, borderRadius: THUMB / 2 },
  disabled: { opacity: 0.45 },
  moving: {
    transitionProperty: 'transform, background-color',
    transitionDuration: `${duration.fast}ms`,
  } as ViewStyle,
});
