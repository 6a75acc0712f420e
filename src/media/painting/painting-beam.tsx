/*
 * Paints six soft patches of colour that sway along the edges of a frame, under a thin rim. One
 * shared drift value drives them all, and each patch adds its own phase to it, so they move out of
 * step on a single animation. A second value makes the whole layer breathe, and a third fades it
 * in and out with `active`. Nothing is drawn until the layer has been measured, because patches
 * are placed in parts of the frame's size.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';
import Svg, { Defs, Ellipse, RadialGradient, Stop } from 'react-native-svg';

import { useReducedMotion } from '@/foundation/reduced-motion';
import { useTheme } from '@/foundation/theme/theme';
import { useRowNear } from '@/foundation/visibility';
import type { Size } from '@/message/measured-sizes';

interface Patch {
  colour: string;
  /** Its centre and its size, as parts of the frame's. */
  x: number;
  y: number;
  w: number;
  h: number;
  /** In turns, ahead of the others. */
  phase: number;
}

/**
 * Each phase must be unique, as it also serves as the React key and as part of the gradient's id.
 * A `y` of exactly 0 or 1 makes a patch move sideways; any other value makes it move up and down.
 */
const PATCHES: readonly Patch[] = [
  { colour: 'rgb(255, 50, 100)', x: 0.33, y: 0, w: 0.5, h: 0.32, phase: 0 },
  { colour: 'rgb(40, 140, 255)', x: 0.1, y: 0, w: 0.42, h: 0.28, phase: 0.17 },
  { colour: 'rgb(50, 200, 80)', x: 0, y: 0.68, w: 0.3, h: 0.5, phase: 0.34 },
  { colour: 'rgb(100, 70, 255)', x: 0.74, y: 1, w: 0.9, h: 0.26, phase: 0.5 },
  { colour: 'rgb(255, 120, 40)', x: 0.94, y: 0, w: 0.5, h: 0.26, phase: 0.67 },
  { colour: 'rgb(180, 40, 240)', x: 1, y: 0.27, w: 0.36, h: 0.38, phase: 0.84 },
];

const DRIFT = { duration: 9000, easing: Easing.linear };
const BREATH = { duration: 1800, easing: Easing.inOut(Easing.sin) };
const REACH = 0.12;

interface Props {
  active: boolean;
  /** Of the frame's corners. */
  radius: number;
}

/** Soft colours that drift along the edges of a frame. */
export const PaintingBeam = (props: Props) => useRowNear() && <Beam {...props} />;

function Beam({ active, radius }: Props) {
  const { isDark } = useTheme();
  const isReduced = useReducedMotion();
  const drift = useSharedValue(0);
  const breath = useSharedValue(0);
  const shown = useSharedValue(0);
  const [size, setSize] = useState<Size | null>(null);

  // Fades even under reduced motion, where the system setting would otherwise make it jump.
  useEffect(() => {
    shown.set(withTiming(active ? 1 : 0, { duration: 500, reduceMotion: ReduceMotion.Never }));
  }, [active, shown]);
  useEffect(() => {
    if (!active || isReduced) return;
    // Keeps only the part of a turn, so the drift resumes where it stopped. From 1.4 it restarts
    // at 0.4 and runs to 1.4, which is the same position, so the repeat has no visible seam.
    // Without setting `from` first, it would already be at its target and stand still.
    const from = drift.get() % 1;
    drift.set(from);
    drift.set(withRepeat(withTiming(from + 1, DRIFT), -1));
    // Runs back and forth, so one full breath takes 3.6 seconds.
    breath.set(withRepeat(withTiming(1, BREATH), -1, true));
    return () => {
      cancelAnimation(drift);
      cancelAnimation(breath);
    };
  }, [active, breath, drift, isReduced]);

  // Breathing moves the opacity between 0.7 and 1 of what the fade allows.
  const glow = useAnimatedStyle(() => ({ opacity: shown.get() * (0.7 + 0.3 * breath.get()) }));
  const borderColor = isDark ? 'rgba(255, 255, 255, 0.22)' : 'rgba(0, 0, 0, 0.08)';
  return (
    <View
      aria-hidden
      onLayout={({ nativeEvent: { layout } }) => {
        const { width, height } = layout;
        // Returning the old object for an unchanged size spares a render of the patches.
        setSize((now) => (now?.width === width && now.height === height ? now : { width, height }));
      }}
      style={[styles.layer, { borderRadius: radius }]}
    >
      {size && (
        <Animated.View style={[StyleSheet.absoluteFill, glow]}>
          {PATCHES.map((patch) => (
            <BeamPatch key={patch.phase} patch={patch} frame={size} drift={drift} peak={isDark ? 0.62 : 0.5} />
          ))}
          <View style={[StyleSheet.absoluteFill, styles.rim, { borderRadius: radius, borderColor }]} />
        </Animated.View>
      )}
    </View>
  );
}

interface PatchProps {
  patch: Patch;
  frame: Size;
  drift: SharedValue<number>;
  /** The opacity in its middle. */
  peak: number;
}

function BeamPatch({ patch: { colour, x, y, w, h, phase }, frame, drift, peak }: PatchProps) {
  const width = w * frame.width;
  const height = h * frame.height;
  const isSideways = y === 0 || y === 1;
  // The sway is 12 percent of the side it runs along, so 38.4 to either side in a frame 320 wide.
  const reach = REACH * (isSideways ? frame.width : frame.height);
  const moving = useAnimatedStyle(() => {
    // A drift of 0.9 with a phase of 0.34 makes 1.24, which wraps to 0.24 of a turn.
    const turn = 2 * Math.PI * ((drift.get() + phase) % 1);
    // Sine moves the patch and cosine lights it, a quarter turn apart. It is brightest as it
    // passes its centre one way, at opacity 1, and faintest as it passes on the way back, at 0.45.
    const away = Math.sin(turn) * reach;
    return {
      opacity: 0.45 + 0.55 * (0.5 + 0.5 * Math.cos(turn)),
      transform: [{ translateX: isSideways ? away : 0 }, { translateY: isSideways ? 0 : away }],
    };
  });
  // Turns the centre into a corner. With `x` 0 and `w` 0.3, `left` is -0.15 of the frame's width,
  // so half of the patch lies outside and is clipped by the layer.
  const place = { left: x * frame.width - width / 2, top: y * frame.height - height / 2, width, height };
  const id = `beam-${phase}`;
  return (
    <Animated.View style={[styles.patch, place, moving]}>
      <Svg width={width} height={height}>
        <Defs>
          <RadialGradient id={id} cx="50%" cy="50%" rx="50%" ry="50%">
            <Stop offset={0} stopColor={colour} stopOpacity={peak} />
            <Stop offset={0.55} stopColor={colour} stopOpacity={0.4 * peak} />
            <Stop offset={1} stopColor={colour} stopOpacity={0} />
          </RadialGradient>
        </Defs>
        <Ellipse cx={width / 2} cy={height / 2} rx={width / 2} ry={height / 2} fill={`url(#${id})`} />
      </Svg>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  patch: { position: 'absolute' },
  rim: { borderWidth: 2 * StyleSheet.hairlineWidth },
});
