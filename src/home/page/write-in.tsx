import { LinearGradient } from 'expo-linear-gradient';
import { useState, type ReactNode } from 'react';
import { StyleSheet, View, type LayoutChangeEvent, type StyleProp, type ViewStyle } from 'react-native';
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';

import { isLaunching } from '@/app-state/launch';
import { usePictured } from '@/foundation/look/wallpaper';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { withAlpha } from '@/foundation/theme/palettes';
import { useColors } from '@/foundation/theme/theme';

/** Of everything that moves in the greeting. */
export const greetingEase = Easing.bezier(0.16, 1, 0.3, 1);

/** The width of a cover's soft edge, in points. */
const EDGE = 56;

interface WritingProps {
  children: ReactNode;
  /** In milliseconds, like every time here. */
  duration?: number;
  style?: StyleProp<ViewStyle>;
}

/** Reveals its content from left to right, once, from under a cover in the colour of the ground. */
export function WriteIn({ children, delay = 0, duration = 1100, style }: WritingProps & { delay?: number }) {
  const isPictured = usePictured();
  const isReduced = useReducedMotion();
  // A wallpaper would show the cover, so the content is simply there.
  const isStill = isPictured || isReduced;
  // But while the app launches, the splash's mark flies through here and has to pass first.
  const [fadesIn] = useState(() => isPictured && !isReduced && isLaunching());

  const progress = useSharedValue(isStill && !fadesIn ? 1 : 0);
  const { width, measure } = useFirstWidth(() =>
    progress.set(withDelay(delay, withTiming(1, { duration, easing: greetingEase }))),
  );
  const fading = useAnimatedStyle(() => ({ opacity: fadesIn ? progress.get() : 1 }));

  return (
    <View onLayout={measure} style={[styles.box, style]}>
      <Animated.View style={[fading, !isStill && width === 0 && styles.unseen]}>{children}</Animated.View>
      {!isStill && width > 0 && <Cover width={width} progress={progress} way="off" />}
    </View>
  );
}

/** Wipes its content away from left to right, once. Over a wallpaper it is simply gone. */
export function WipeOut({ children, duration = 380, style }: WritingProps) {
  const isPictured = usePictured();
  const progress = useSharedValue(0);
  const { width, measure } = useFirstWidth(() => progress.set(withTiming(1, { duration, easing: greetingEase })));

  return (
    <View aria-hidden onLayout={measure} style={[styles.box, style, isPictured && styles.unseen]}>
      {children}
      {!isPictured && width > 0 && <Cover width={width} progress={progress} way="on" />}
    </View>
  );
}

/** The width that a view has when it is first laid out; 0 until then. */
function useFirstWidth(onKnown: () => void) {
  const [width, setWidth] = useState(0);
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    if (width > 0 || layout.width === 0) return;
    setWidth(layout.width);
    onKnown();
  };
  return { width, measure };
}

interface CoverProps {
  /** Of what it covers. */
  width: number;
  progress: SharedValue<number>;
  /** Whether it moves onto the content or off it. The soft edge is always at the place that it passes. */
  way: 'on' | 'off';
}

function Cover({ width, progress, way }: CoverProps) {
  const { background } = useColors();
  const clear = withAlpha(background, 0);
  const length = width + EDGE;
  const moving = useAnimatedStyle(() => {
    const done = progress.get();
    return {
      // Once it has passed, the content may grow without coming under it again.
      opacity: way === 'off' && done === 1 ? 0 : 1,
      transform: [{ translateX: (way === 'on' ? done - 1 : done) * length }],
    };
  });

  return (
    <Animated.View style={[styles.cover, { left: way === 'on' ? 0 : -EDGE, width: length }, moving]}>
      <LinearGradient
        colors={way === 'on' ? [background, background, clear] : [clear, background, background]}
        locations={way === 'on' ? [0, width / length, 1] : [0, EDGE / length, 1]}
        start={{ x: 0, y: 0.5 }}
        end={{ x: 1, y: 0.5 }}
        style={StyleSheet.absoluteFill}
      />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  box: { overflow: 'hidden' },
  unseen: { opacity: 0 },
  cover: { position: 'absolute', top: 0, bottom: 0, pointerEvents: 'none' },
});
