import { memo, useEffect, useRef } from 'react';
import { Pressable, StyleSheet, View, type LayoutChangeEvent } from 'react-native';
import Animated, {
  FadeIn,
  useAnimatedReaction,
  useAnimatedStyle,
  useDerivedValue,
  useSharedValue,
  withSpring,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';

import { useShellFrame } from '@/app-state/shell-geometry';
import { GlassPane } from '@/controls/glass-pane';
import { tap } from '@/foundation/haptics';
import { duration, ease, spring } from '@/foundation/motion';
import { createBoolPref } from '@/foundation/prefs';
import { useStore } from '@/foundation/store';
import { glassTintOf, useTheme } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';
import { useSteadyCallback } from '@/platform/steady-callback';

import { OpenFace, SMALL_HEIGHT, SmallFace } from './island-face';
import type { IslandPlan } from './island-plan';
import { useIslandPlan } from './use-island-plan';
import { LEAVE_MS, useShownPlan } from './use-shown-plan';

const isSmallPref = createBoolPref('plan-island-small', false);

/** In points. */
const WIDEST = 340;
const OPEN_CORNER = 20;
/** Room in which a face is measured. */
const FACE_ROOM = 340;
/** Between the island and the composer. */
const GAP = spacing.sm;

const FACE_IN = FadeIn.duration(duration.base).easing(ease);

interface Props {
  chatKey: string;
  threadId: string | null;
  /** The island's height with its gap, as it moves. */
  room: SharedValue<number>;
  /** The height that it sets out for. */
  onHeightChange: (height: number) => void;
}

/** Floats above the composer and follows the plan of the reply that is being written. */
export const PlanIsland = memo(function PlanIsland({ chatKey, threadId, room, onHeightChange }: Props) {
  const shown = useShownPlan(useIslandPlan(chatKey, threadId));
  const last = useRef(0);
  const report = useSteadyCallback((height: number) => {
    if (height === last.current) return;
    last.current = height;
    onHeightChange(height);
  });
  const isGone = shown === null;
  useEffect(() => {
    if (!isGone) return;
    report(0);
    room.set(0);
  }, [isGone, report, room]);
  useEffect(() => () => report(0), [report]);

  if (!shown) return null;
  return (
    <View style={styles.row}>
      <IslandCard key={shown.plan.id} {...shown} room={room} onTarget={(height) => report(height)} />
    </View>
  );
});

interface CardProps {
  plan: IslandPlan;
  leaving: boolean;
  room: SharedValue<number>;
  onTarget: (height: number) => void;
}

function IslandCard({ plan: { view }, leaving, room, onTarget }: CardProps) {
  const theme = useTheme();
  const isSmall = useStore(isSmallPref);
  const widest = Math.min(WIDEST, useShellFrame().column - 2 * spacing.lg);

  const width = useSharedValue(SMALL_HEIGHT);
  const height = useSharedValue(0);
  const opacity = useSharedValue(0);
  const corner = isSmall ? SMALL_HEIGHT : OPEN_CORNER;
  const radius = useDerivedValue(() => Math.min(height.get() / 2, corner));
  useAnimatedReaction(
    () => height.get(),
    (now) => room.set(now > 0 ? now + GAP : 0),
  );

  /** The face's, as last laid out. */
  const size = useRef({ width: 0, height: 0 });
  const fit = () => {
    const target = Math.ceil(size.current.height);
    if (leaving || target === 0) return;
    width.set(withSpring(Math.ceil(size.current.width), spring.glide));
    height.set(withSpring(target, spring.glide));
    opacity.set(withTiming(1, { duration: duration.base, easing: ease }));
    onTarget(target + GAP);
  };
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    size.current = { width: layout.width, height: layout.height };
    fit();
  };

  const leave = useSteadyCallback(() => onTarget(0));
  // A face that is still there has no new layout to tell of.
  const comeBack = useSteadyCallback(fit);
  useEffect(() => {
    if (!leaving) {
      comeBack();
      return;
    }
    leave();
    opacity.set(withTiming(0, { duration: duration.fast, easing: ease }));
    width.set(withTiming(SMALL_HEIGHT, { duration: LEAVE_MS, easing: ease }));
    height.set(withTiming(0, { duration: LEAVE_MS, easing: ease }));
  }, [leaving, opacity, width, height, leave, comeBack]);

  const box = useAnimatedStyle(() => ({ width: width.get(), height: height.get() }));
  const clip = useAnimatedStyle(() => ({ borderRadius: Math.max(0, radius.get()) }));
  const fading = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  const Face = isSmall ? SmallFace : OpenFace;

  return (
    <Animated.View style={[leaving && styles.untouchable, box]}>
      <GlassPane radius={radius} tint={glassTintOf(theme)} style={StyleSheet.absoluteFill} />
      <Animated.View style={[styles.clip, clip]}>
        <Pressable
          role="button"
          aria-label={isSmall ? 'Show the steps' : 'Shrink the plan'}
          onPress={() => {
            tap();
            isSmallPref.set(!isSmall);
          }}
          style={StyleSheet.absoluteFill}
        >
          <Animated.View style={[styles.layer, { width: widest }, fading]}>
            <Animated.View key={isSmall ? 'small' : 'open'} entering={FACE_IN} onLayout={measure} style={styles.face}>
              <Face view={view} width={widest} />
            </Animated.View>
          </Animated.View>
        </Pressable>
      </Animated.View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  row: { alignItems: 'center', paddingBottom: GAP, pointerEvents: 'box-none' },
  untouchable: { pointerEvents: 'none' },
  clip: { ...StyleSheet.absoluteFill, borderCurve: 'continuous', overflow: 'hidden' },
  layer: { height: FACE_ROOM, alignItems: 'flex-start' },
  face: { alignSelf: 'flex-start' },
});
