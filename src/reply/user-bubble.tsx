/*
 * Draws a message as words over a rounded fill. Without a flight the fill is simply there; with
 * one, its opacity follows the shared value. The fill comes before the words, so they are painted
 * over it.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import { flightFill } from '@/flights/flight-curves';
import { FlightWords } from '@/flights/flight-words';
import { PROSE_SCALE } from '@/foundation/theme/text-scale';
import { createThemedStyles, useTextHalo } from '@/foundation/theme/theme';
import { ownOrder } from '@/platform/styles';

import { BUBBLE_PAD_X, BUBBLE_PAD_Y, BUBBLE_RADIUS, BUBBLE_TEXT } from './bubble';

interface Props {
  /** Text, with what stands among it. */
  words: ReactNode;
  /** Runs from 0 to 1 while the words fly in: the bubble gathers around them only near the end. */
  flight?: SharedValue<number> | null;
}

/** The person's own words. */
export function UserBubble({ words, flight = null }: Props) {
  const styles = useStyles();
  const halo = useTextHalo();
  return (
    <View style={styles.bubble}>
      {flight ? <FlightFill flight={flight} /> : <View style={styles.fill} />}
      <FlightWords>
        <Text maxFontSizeMultiplier={PROSE_SCALE} style={[styles.words, ownOrder, halo]}>
          {words}
        </Text>
      </FlightWords>
    </View>
  );
}

/**
 * A component of its own, because hooks cannot be called conditionally: this way the animated
 * style exists only while there is a flight.
 */
function FlightFill({ flight }: { flight: SharedValue<number> }) {
  const styles = useStyles();
  // The value is read inside the animated style, so the opacity changes without a render of the
  // bubble.
  const appearing = useAnimatedStyle(() => ({ opacity: flightFill(flight.get()) }));
  return <Animated.View style={[styles.fill, appearing]} />;
}

/**
 * The fill is positioned absolutely and adds no size. The padding and the words alone decide how
 * large the bubble is.
 */
const useStyles = createThemedStyles((colors) => ({
  bubble: { paddingHorizontal: BUBBLE_PAD_X, paddingVertical: BUBBLE_PAD_Y },
  fill: {
    position: 'absolute',
    inset: 0,
    borderRadius: BUBBLE_RADIUS,
    borderCurve: 'continuous',
    backgroundColor: colors.bubble,
  },
  words: { ...BUBBLE_TEXT, color: colors.foreground },
}));
