import { memo } from 'react';
import Animated, { useAnimatedProps, type SharedValue } from 'react-native-reanimated';
import Svg, { Path } from 'react-native-svg';

import { VIEW_BOX_HEIGHT, VIEW_BOX_WIDTH } from '@/controls/petals';

import type { Mode } from './engine';
import { MAX_SHOTS, type Frame } from './frame';
import { useMarkMotion } from './mark-motion';

const AnimatedPath = Animated.createAnimatedComponent(Path);

/** Centres the drawing in a square. */
const VIEW_BOX = `${-(VIEW_BOX_HEIGHT - VIEW_BOX_WIDTH) / 2} 0 ${VIEW_BOX_HEIGHT} ${VIEW_BOX_HEIGHT}`;
const SHOTS = Array.from({ length: MAX_SHOTS }, (_, shot) => shot);
const NOTHING = 'M0 0';

interface LiveKorvuMarkProps {
  mode: Mode;
  size: number;
  color: string;
  paused?: boolean;
}

/** The mark, whose petals can turn into a ring of hopping dots and back. */
export const LiveKorvuMark = memo(function LiveKorvuMark({ mode, size, color, paused = false }: LiveKorvuMarkProps) {
  const { first, frame } = useMarkMotion(mode, size, paused);
  return (
    <Svg width={size} height={size} viewBox={VIEW_BOX} pointerEvents="none">
      {SHOTS.map((shot) => (
        <Exposure key={shot} shot={shot} frame={frame} first={first} color={color} />
      ))}
    </Svg>
  );
});

interface ExposureProps {
  shot: number;
  frame: SharedValue<Frame>;
  first: Frame;
  color: string;
}

/** One of the pictures that a frame lays over each other. All of them are always there, most often empty. */
function Exposure({ shot, frame, first, color }: ExposureProps) {
  const moving = useAnimatedProps(() => {
    const { paths, alpha } = frame.get();
    return { d: paths[shot] ?? NOTHING, fillOpacity: alpha };
  });
  return (
    <AnimatedPath d={first.paths[shot] ?? NOTHING} fill={color} fillOpacity={first.alpha} animatedProps={moving} />
  );
}
