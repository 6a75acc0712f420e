import { memo, useEffect } from 'react';
import { View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
  type DerivedValue,
} from 'react-native-reanimated';

import { useReducedMotion } from '@/foundation/reduced-motion';
import { useColors } from '@/foundation/theme/theme';
import { useMotionVisible } from '@/foundation/visibility';

import { partAt, SCENES, type Scene, type SceneKind, type ScenePart } from './making-scenes';

interface MakingSceneProps {
  kind: SceneKind;
  /** The height. The width follows. */
  size?: number;
}

/** A small animation that stands for a thing while it is made. */
export const MakingScene = memo(function MakingScene({ kind, size }: MakingSceneProps) {
  const scene = SCENES[kind];
  const scale = (size ?? scene.height) / scene.height;
  const isReduced = useReducedMotion();
  const clock = useSceneClock(scene.loop, !isReduced);
  const color = useColors().foregroundSoft;

  return (
    <View aria-hidden style={{ width: scene.width * scale, height: scene.height * scale }}>
      {scene.parts.map((part, index) => {
        const bar = { ...barOf(part, scale), backgroundColor: color };
        if (isReduced) return <View key={index} style={bar} />;
        return <MovingPart key={index} clock={clock} scene={scene} index={index} bar={bar} />;
      })}
    </View>
  );
});

/** Runs from 0 to 1, again and again, as long as it can be seen. Stopped, it keeps its place; it starts anew from 0. */
function useSceneClock(loop: number, moves: boolean) {
  const clock = useSharedValue(0);
  const runs = useMotionVisible() && moves;
  useEffect(() => {
    if (!runs) return;
    // The animation engine may not know yet that motion is no longer reduced.
    const round = withTiming(1, { duration: loop, easing: Easing.linear, reduceMotion: ReduceMotion.Never });
    clock.set(0);
    clock.set(withRepeat(round, -1, false, undefined, ReduceMotion.Never));
    return () => cancelAnimation(clock);
  }, [clock, loop, runs]);
  return clock;
}

const barOf = ({ x, y, width, height, radius }: ScenePart, scale: number) =>
  ({
    position: 'absolute',
    left: x * scale,
    top: y * scale,
    width: width * scale,
    height: height * scale,
    borderRadius: radius * scale,
  }) as const;

interface MovingPartProps {
  clock: DerivedValue<number>;
  scene: Scene;
  /** Each part lags behind the one before it. */
  index: number;
  bar: ReturnType<typeof barOf> & { backgroundColor: string };
}

function MovingPart({ clock, scene: { motion, loop, step }, index, bar }: MovingPartProps) {
  const { width, height } = bar;
  const lag = (index * step) / loop;
  const moving = useAnimatedStyle(() => partAt(motion, (clock.get() - lag + 1) % 1, width, height));
  return <Animated.View style={[bar, moving]} />;
}
