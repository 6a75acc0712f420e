/*
 * Draws a round icon button that fades in and out instead of being mounted and unmounted. Since a
 * hidden disc stays in the tree, `shown` must also turn off its touches, its focus and its place
 * for assistive technology. The fade and the press scale sit on two nested views, so neither style
 * overwrites the other.
 */
import { useEffect } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { chosenState } from '@/controls/chosen-state';
import { Icon, type IconPair } from '@/foundation/icon';
import { usePress } from '@/foundation/press';

/** The diameter. */
export const VIEWER_DISC = 40;
/** What can be touched around it. */
const VIEWER_DISC_SLOP = 6;

/**
 * Shared with the foot of the viewer, so the discs and the words around them fade at the same
 * pace.
 */
export const CHROME_FADE = { duration: 200 };

interface Props {
  icon: IconPair;
  /** Read out by assistive technology. */
  label: string;
  onPress: () => void;
  /** For a button that is a switch. */
  on?: boolean;
  shown?: boolean;
  /**
   * Dims the disc and stops presses but leaves it in view, unlike `shown`, which takes it away.
   */
  disabled?: boolean;
}

/** A round button over a picture. */
export function ViewerDisc({ icon, label, onPress, on, shown = true, disabled = false }: Props) {
  const { handlers, scaleStyle, tapped } = usePress({ scaleTo: 0.9 });
  const there = useSharedValue(shown ? 1 : 0);
  useEffect(() => there.set(withTiming(shown ? 1 : 0, CHROME_FADE)), [there, shown]);
  const fade = useAnimatedStyle(() => ({ opacity: there.get() }));
  return (
    <Animated.View style={[fade, { pointerEvents: shown ? 'auto' : 'none' }]}>
      <Animated.View style={scaleStyle}>
        <Pressable
          {...handlers}
          role="button"
          aria-label={label}
          {...chosenState(on)}
          aria-hidden={!shown}
          focusable={shown}
          disabled={disabled}
          hitSlop={VIEWER_DISC_SLOP}
          onPress={() => {
            // Runs first, so the press is answered before the action does its work.
            tapped();
            onPress();
          }}
          style={[styles.disc, on && styles.on, disabled && styles.disabled]}
        >
          <Icon {...icon} size={17} weight="semibold" color="#ffffff" />
        </Pressable>
      </Animated.View>
    </Animated.View>
  );
}

/**
 * The radius is half the diameter, 20 of 40. With a slop of 6 on each side, the touchable square
 * is 40 + 2 * 6 = 52 wide.
 */
const styles = StyleSheet.create({
  disc: {
    width: VIEWER_DISC,
    height: VIEWER_DISC,
    borderRadius: VIEWER_DISC / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(44, 44, 44, 0.72)',
  },
  on: { backgroundColor: 'rgba(96, 96, 96, 0.8)' },
  disabled: { opacity: 0.4 },
});
