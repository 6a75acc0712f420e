/*
 * Draws the round shutter, a ring with a disc inside, and passes on its presses. Being enabled
 * decides whether it can be pressed and, through a timed fade, how opaque it is; a press shrinks
 * the disc while the ring keeps its size.
 */
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';

import { duration, ease } from '@/foundation/motion';
import { usePress } from '@/foundation/press';

import { LayerPressable } from '../menu/layer-pressable';
import { OVER_PICTURE_INK, SHUTTER } from '../menu/measures';

const DISC = 54;
/**
 * The opacity when disabled. Halfway through the fade it is 0.4 + 0.6 × 0.5 = 0.7, and 1 when
 * enabled.
 */
const DIM = 0.4;

interface Props {
  enabled: boolean;
  onPress: () => void;
}

export function ShutterButton({ enabled, onPress }: Props) {
  const { handlers, scaleStyle } = usePress({ scaleTo: 0.88, haptic: false });
  // Follows enabled with a short fade, though presses are blocked or allowed at once.
  const readiness = useDerivedValue(() => withTiming(enabled ? 1 : 0, { duration: duration.fast, easing: ease }));
  const style = useAnimatedStyle(() => ({ opacity: DIM + (1 - DIM) * readiness.get() }));
  return (
    <Animated.View style={style}>
      <LayerPressable
        {...handlers}
        role="button"
        aria-label="Take photo"
        aria-disabled={!enabled}
        disabled={!enabled}
        onPress={onPress}
        style={styles.ring}
      >
        <Animated.View style={[styles.disc, scaleStyle]} />
      </LayerPressable>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  ring: {
    width: SHUTTER,
    height: SHUTTER,
    borderRadius: SHUTTER / 2,
    borderWidth: 3,
    borderColor: OVER_PICTURE_INK,
    alignItems: 'center',
    justifyContent: 'center',
  },
  disc: { width: DISC, height: DISC, borderRadius: DISC / 2, backgroundColor: OVER_PICTURE_INK },
});
