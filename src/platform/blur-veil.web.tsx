import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import type { BlurVeil as phone } from './blur-veil';

/** Of a browser's blur, in pixels for each step of intensity. */
const RADIUS = 0.2;
/** The opacity of the tint at full intensity, as phones mix it into their blur. */
const TINTED = 0.78;
const TINTS = { light: '249, 249, 249', dark: '25, 25, 25' };

export const VEIL_BLURS = true;

export const BlurVeil = (({ intensity, tint }) => {
  const blur = useAnimatedStyle(() => {
    const backdropFilter = `blur(${intensity.get() * RADIUS}px)`;
    return {
      backdropFilter,
      // Safari 17 knows no other name, and words would be seen through the veil.
      WebkitBackdropFilter: backdropFilter,
      backgroundColor: `rgba(${TINTS[tint]}, ${(intensity.get() / 100) * TINTED})`,
    };
  });
  return <Animated.View style={[StyleSheet.absoluteFill, blur]} />;
}) satisfies typeof phone;
