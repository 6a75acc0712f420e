import { useEffect, useState } from 'react';
import { Dimensions, StyleSheet, type LayoutChangeEvent } from 'react-native';
import Animated, {
  ReduceMotion,
  useAnimatedReaction,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import {
  finishLaunch,
  homeMark,
  LAUNCH_BEAT_MS,
  LAUNCH_FLIGHT,
  LAUNCH_OVER_MS,
  launchPhase,
  markLanded,
  useLaunching,
  type HomeMark,
} from '@/app-state/launch';
import { SPLASH_GROUND, SPLASH_INK } from '@/app-state/splash-look';
import { Petals } from '@/controls/korvu-mark';
import { clamp } from '@/foundation/clamp';
import { duration, ease } from '@/foundation/motion';
import { useColors } from '@/foundation/theme/theme';
import { splash } from '@/platform/splash';

import { flyingMark } from './mark-flight';
import { splashScheme } from './splash-scheme';
import { useOpening, type Opening } from './use-opening';

// The curtain draws the same picture, so the phone's own splash can go from one frame to the next.
splash.vanishAtOnce();

interface CurtainProps {
  /** Whether the sign-in service has loaded or failed. */
  ready: boolean;
  /** Whether the home page is about to show. */
  toHome: boolean;
}

/** Covers the app with the splash's picture until the app is ready, then opens, once in a run of the app. */
export function LaunchCurtain(props: CurtainProps) {
  return useLaunching() ? <Curtain {...props} /> : null;
}

function Curtain({ ready, toHome }: CurtainProps) {
  const colors = useColors();
  const [isLaidOut, setLaidOut] = useState(false);
  const { resize, ground, mark, flight } = useOpeningMotion(useOpening(ready && isLaidOut, toHome));

  const laidOut = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    resize(layout);
    setLaidOut(true);
  };

  return (
    <Animated.View pointerEvents="none" aria-hidden style={StyleSheet.absoluteFill} onLayout={laidOut}>
      <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: SPLASH_GROUND[splashScheme] }, ground]} />
      <Animated.View style={[styles.mark, mark]}>
        <Petals color={SPLASH_INK[splashScheme]} />
        <InkOver color={colors.foreground} flight={flight} />
      </Animated.View>
    </Animated.View>
  );
}

/** The mark takes on the theme's ink on its way. */
function InkOver({ color, flight }: { color: string; flight: SharedValue<number> }) {
  const shown = useAnimatedStyle(() => ({ opacity: clamp(flight.get()) }));
  return (
    <Animated.View style={[StyleSheet.absoluteFill, shown]}>
      <Petals color={color} />
    </Animated.View>
  );
}

/** Whether motion is reduced is settled by the kind of opening; a fade is right for everyone. */
const always = ReduceMotion.Never;

const fadeOut = (length: number, then?: () => void) => {
  'worklet';
  return withTiming(0, { duration: length, easing: ease, reduceMotion: always }, then);
};

const ended = () => {
  'worklet';
  scheduleOnRN(finishLaunch);
};

function useOpeningMotion(opening: Opening | null) {
  const size = useSharedValue<{ width: number; height: number }>(Dimensions.get('window'));
  const flight = useSharedValue(0);
  const ground = useSharedValue(1);
  const shown = useSharedValue(1);
  const flying = useSharedValue(false);
  const swapped = useSharedValue(false);
  const aim = useSharedValue<HomeMark | null>(null);

  useAnimatedReaction(
    () => homeMark.get(),
    (mark) => {
      if (mark) aim.set(mark);
      // The home page went away during the flight: there is nothing left to land on.
      else if (flying.get()) shown.set(fadeOut(duration.fast));
    },
  );

  useEffect(() => {
    if (!opening) return;
    splash.hide();
    launchPhase.set('arriving');
    const over = setTimeout(() => {
      markLanded.set(1);
      finishLaunch();
    }, LAUNCH_OVER_MS);

    if (opening === 'flight') {
      const landed = () => {
        'worklet';
        // In one frame this mark goes and the home page's own shows.
        swapped.set(true);
        markLanded.set(1);
        ended();
      };
      flying.set(true);
      ground.set(withDelay(LAUNCH_BEAT_MS, fadeOut(duration.base), always));
      flight.set(withDelay(LAUNCH_BEAT_MS, withTiming(1, { ...LAUNCH_FLIGHT, reduceMotion: always }, landed), always));
    } else {
      markLanded.set(1);
      shown.set(withDelay(LAUNCH_BEAT_MS, fadeOut(duration.base), always));
      ground.set(withDelay(LAUNCH_BEAT_MS, fadeOut(duration.base, ended), always));
    }
    return () => clearTimeout(over);
  }, [opening, flight, flying, ground, shown, swapped]);

  return {
    flight,
    resize: (to: { width: number; height: number }) => size.set(to),
    ground: useAnimatedStyle(() => ({ opacity: ground.get() })),
    mark: useAnimatedStyle(() => ({
      ...flyingMark(size.get(), aim.get(), flight.get()),
      opacity: swapped.get() ? 0 : shown.get(),
    })),
  };
}

const styles = StyleSheet.create({ mark: { position: 'absolute' } });
