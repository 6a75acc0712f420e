/*
 * Draws one dot for each question, with the current one stretched into a bar, and gives the row a
 * single spoken label because the dots have no words of their own.
 */
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, withSpring } from 'react-native-reanimated';

import { spring } from '@/foundation/motion';
import { useColors } from '@/foundation/theme/theme';
import { saidAs } from '@/platform/said-as';

const DOT = 6;
const CURRENT = 16;

/** Which of some questions is shown. */
export function StepDots({ step, count }: { step: number; count: number }) {
  return (
    <View {...saidAs(`Question ${step + 1} of ${count}`)} style={styles.dots}>
      {Array.from({ length: count }, (_, index) => (
        <Dot key={index} width={index === step ? CURRENT : DOT} opacity={index === step ? 1 : index < step ? 0.5 : 0.2} />
      ))}
    </View>
  );
}

/**
 * The springs start from where the dot is when its props change. That needs the dot to stay
 * mounted, which its index as key ensures. At step 1 of 3 the widths are 6, 16, 6 and the
 * opacities 0.5, 1, 0.2.
 */
function Dot({ width, opacity }: { width: number; opacity: number }) {
  const { foreground } = useColors();
  const style = useAnimatedStyle(() => ({
    width: withSpring(width, spring.glide),
    opacity: withSpring(opacity, spring.glide),
  }));
  return <Animated.View style={[styles.dot, { backgroundColor: foreground }, style]} />;
}

const styles = StyleSheet.create({
  dots: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  dot: { height: DOT, borderRadius: DOT / 2 },
});
