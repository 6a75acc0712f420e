import { View } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

export interface BlurVeilProps {
  /** From 0 to 100. */
  intensity: SharedValue<number>;
  tint: 'light' | 'dark';
}

/** Blurs what lies below it. Phones get a plain view: the build has no blur for them. */
export const BlurVeil = (_: BlurVeilProps) => <View />;
