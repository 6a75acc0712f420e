import { BlurView } from 'expo-blur';
import { Platform, StyleSheet } from 'react-native';
import Animated, { useAnimatedProps, type SharedValue } from 'react-native-reanimated';

interface BlurVeilProps {
  /** From 0 to 100. */
  intensity: SharedValue<number>;
  tint: 'light' | 'dark';
}

const AnimatedBlur = Animated.createAnimatedComponent(BlurView);

/** Whether the veil blurs. Android's only lays its tint over what is below, whose words can still be read. */
export const VEIL_BLURS: boolean = Platform.OS !== 'android';

/** Blurs what lies below it. */
export function BlurVeil({ intensity, tint }: BlurVeilProps) {
  const animatedProps = useAnimatedProps(() => ({ intensity: intensity.get() }));
  return <AnimatedBlur animatedProps={animatedProps} tint={tint} style={StyleSheet.absoluteFill} />;
}
