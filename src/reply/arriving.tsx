import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';

import { ARRIVE_MS, ease } from '@/foundation/motion';

const ARRIVAL = FadeIn.duration(ARRIVE_MS).easing(ease);

/** Fades in what a reply gains. What a reply has when its thread is opened is simply there. */
export const Arriving = ({ style, children }: { style?: StyleProp<ViewStyle>; children?: ReactNode }) => (
  <Animated.View entering={ARRIVAL} style={style}>
    {children}
  </Animated.View>
);
