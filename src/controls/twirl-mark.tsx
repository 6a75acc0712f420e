/*
 * Draws the mark and, on a tap, lays a layer of separate petals over it that flip one after
 * another while a blue tint comes and goes. The plain mark stays visible until that layer has been
 * laid out, then turns transparent until the twirl is over, so the mark is not missing in between.
 * The hook decides whether a tap starts a twirl and how long the layer stays. Each petal starts
 * its own animations when it mounts, so a new twirl needs freshly mounted petals.
 */
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
  type EasingFunctionFactory,
} from 'react-native-reanimated';

import { tap } from '@/foundation/haptics';
import { easeOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useScheme } from '@/foundation/theme/scheme';

import { KorvuMark, MARK_RATIO, Petals } from './korvu-mark';
import { petalBoxes, type Box } from './petal-boxes';
import { PETALS, VIEW_BOX_WIDTH } from './petals';
import { useTwirl } from './use-twirl';

/** The layer of petals has taken over from the plain mark by then. */
const HANDOFF_MS = 50;
/**
 * The twelfth petal thus sets off 11 × 60 = 660 ms after the first.
 */
const STAGGER_MS = 60;

/** Out and back. The peak is the share of the time that the way out takes. */
const FLIP = { length: 1500, peak: 0.52, easing: Easing.bezier(0.55, 0, 0.3, 1) };
/** How far a petal is pushed outward, in units of the mark's drawing, and how much longer it grows. */
const FLIP_PUSH = 9;
/**
 * A factor for the petal's length at the peak of the flip: 1.2 is a fifth longer.
 */
const FLIP_GROW = 1.2;

/**
 * Up in 1100 × 0.22 = 242 ms and down in the other 858, so the colour flares quickly and fades
 * slowly.
 */
const TINT = { length: 1100, peak: 0.22, easing: easeOut };
const TINT_LAG_MS = 80;
const TINT_STRENGTH = 0.6;
const TWIRL_BLUE = { light: '#3b82f6', dark: '#60a5fa' };

/** The direction in which a petal points, in degrees clockwise from the right. */
const petalAngle = (index: number) => -90 + 30 * index;

/**
 * Takes a value from 0 to 1 and back to 0 after the delay. With FLIP that is 780 ms out and 720
 * back; ending at 0 puts the petal where the plain mark has it.
 */
const thereAndBack = (delay: number, { length, peak, easing }: { length: number; peak: number; easing: EasingFunctionFactory }) =>
  withDelay(
    delay,
    withSequence(
      withTiming(1, { duration: length * peak, easing }),
      withTiming(0, { duration: length * (1 - peak), easing }),
    ),
  );

/** The brand mark. A tap sends its petals twirling, one after another. */
export function TwirlMark({ size = 96, color }: { size?: number; color: string }) {
  const { twirling, twirl } = useTwirl();
  const isReduced = useReducedMotion();
  const [petalsDrawn, setPetalsDrawn] = useState(false);

  const tapped = () => {
    // A tap during a twirl stops here. Going on would uncover the plain mark beneath moving
    // petals, and their layer, already laid out, need not report again to cover it.
    if (!twirl()) return;
    // Still true from the twirl before. Left so, it would hide the plain mark before the new
    // petals are laid out.
    setPetalsDrawn(false);
    tap();
  };

  return (
    <Pressable
      onPress={tapped}
      disabled={isReduced}
      hitSlop={12}
      accessible={false}
      aria-hidden
      tabIndex={-1}
      style={{ width: size, height: size * MARK_RATIO }}
    >
      <View style={twirling && petalsDrawn && styles.covered}>
        <KorvuMark size={size} color={color} />
      </View>
      {twirling && (
        <View style={StyleSheet.absoluteFill} onLayout={() => setPetalsDrawn(true)}>
          {petalBoxes().map((box, index) => (
            <Petal key={index} index={index} box={box} size={size} color={color} />
          ))}
        </View>
      )}
    </Pressable>
  );
}

/**
 * One petal, drawn in the mark's colour with a blue copy over it. The copy sits inside the
 * flipping view, so it follows each move and needs an opacity of its own and nothing more.
 */
function Petal({ index, box, size, color }: { index: number; box: Box; size: number; color: string }) {
  const blue = TWIRL_BLUE[useScheme()];
  const flip = useSharedValue(0);
  const tint = useSharedValue(0);

  useEffect(() => {
    // The first petal waits 50 ms, the fourth 50 + 3 × 60 = 230, and its tint sets in 80 ms later,
    // at 310.
    const start = HANDOFF_MS + index * STAGGER_MS;
    flip.set(thereAndBack(start, FLIP));
    tint.set(thereAndBack(start + TINT_LAG_MS, TINT));
  }, [index, flip, tint]);

  // From units of the drawing to points on the screen. The push and the petal's middle are both
  // given in the drawing's units.
  const scale = size / VIEW_BOX_WIDTH;
  const angle = petalAngle(index);
  // Transforms apply from the last to the first: the petal is turned to point right, scaled and
  // pushed along that axis, then turned back. Height goes from 1 through 0 at half way to -1 at
  // the peak, which looks like a turn about the petal's own length.
  const flipped = useAnimatedStyle(() => ({
    transform: [
      { rotate: `${angle}deg` },
      { translateX: FLIP_PUSH * scale * flip.get() },
      { scaleX: 1 + (FLIP_GROW - 1) * flip.get() },
      { scaleY: 1 - 2 * flip.get() },
      { rotate: `${-angle}deg` },
    ],
  }));
  const tinted = useAnimatedStyle(() => ({ opacity: TINT_STRENGTH * tint.get() }));

  const petals = PETALS.slice(index, index + 1);
  // Each petal's view covers the whole mark, so without this origin it would turn about the middle
  // of the mark instead of its own.
  const middle = [(box.x + box.width / 2) * scale, (box.y + box.height / 2) * scale, 0];
  return (
    <Animated.View pointerEvents="none" style={[StyleSheet.absoluteFill, { transformOrigin: middle }, flipped]}>
      <Petals color={color} petals={petals} />
      <Animated.View style={[StyleSheet.absoluteFill, tinted]}>
        <Petals color={blue} petals={petals} />
      </Animated.View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ covered: { opacity: 0 } });
