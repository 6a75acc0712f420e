import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import { useReducedMotion } from '@/foundation/reduced-motion';
import { useColors } from '@/foundation/theme/theme';

/** How far a layer follows the pull to the side, and how dark it is at its end. */
const PULLED_ASIDE = 0.3;
const PULLED_DIM = 0.18;
/** The scale at which a thread that leaves ends. */
const SUNK = 0.97;

interface Props {
  pull: SharedValue<number>;
  /** A thread or a project is in it, over which a new chat can be pulled in. */
  open: boolean;
  /** Goes from 0 to 1 while the layer gives way to a new chat that was not pulled in. */
  leave?: SharedValue<number>;
  children: ReactNode;
}

/** A thread's or a project's place on the chat page. It gives way to the page of a new chat. */
export function ThreadLayer({ pull, open, leave, children }: Props) {
  const { width } = useWindowDimensions();
  const colors = useColors();
  const isReduced = useReducedMotion();

  const place = useAnimatedStyle(() => {
    const gone = leave?.get() ?? 0;
    const scale = isReduced ? 1 : 1 - gone * (1 - SUNK);
    return { opacity: 1 - gone, transform: [{ translateX: open ? -pull.get() * PULLED_ASIDE : 0 }, { scale }] };
  });
  const dim = useAnimatedStyle(() => ({ opacity: Math.min(1, pull.get() / Math.max(width, 1)) * PULLED_DIM }));

  return (
    <Animated.View pointerEvents="box-none" style={[StyleSheet.absoluteFill, place]}>
      {children}
      {open && (
        // It reaches over the strip that the layer leaves free as it moves aside.
        <Animated.View
          style={[styles.scrim, { right: -PULLED_ASIDE * width, backgroundColor: colors.scrim }, dim]}
        />
      )}
    </Animated.View>
  );
}

const styles = StyleSheet.create({ scrim: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
