import { useContext, type ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { DerivedValue } from 'react-native-reanimated';

import { usePictured } from '@/foundation/look/wallpaper';
import { useReducedMotion } from '@/foundation/reduced-motion';

import { Breath } from './breath';
import { ShimmerGroundContext, type Ground } from './ground';
import { DIM, PaintBand } from './paint-band';
import { useShineProgress } from './shine-progress';

/** How much content fades in a breath over a wallpaper. */
const PICTURED_BREATH = 0.35;

interface ShimmerProps {
  children?: ReactNode;
  active?: boolean;
  /** What the content stands on. */
  ground?: Ground;
  style?: StyleProp<ViewStyle>;
}

/**
 * Marks its content as under way. On a plain ground a band in the ground's colour passes over it; over a wallpaper that
 * band would be seen, so the content breathes.
 */
export function Shimmer({ children, active = true, ground, style }: ShimmerProps) {
  const isPictured = usePictured();
  const isReduced = useReducedMotion();
  const progress = useShineProgress(active && isPictured);
  return (
    <Breath progress={progress} strength={PICTURED_BREATH} style={style}>
      {children}
      {active && !isReduced && <ShimmerBand ground={ground} />}
    </Breath>
  );
}

interface ShimmerBandProps {
  ground?: Ground;
  strength?: number;
  shown?: DerivedValue<number>;
}

/** The band alone, over its parent. Over a wallpaper it draws nothing, and the caller lets its content breathe. */
export function ShimmerBand({ ground, strength = DIM, shown }: ShimmerBandProps) {
  const nearest = useContext(ShimmerGroundContext);
  if (usePictured()) return null;
  return <PaintBand ground={ground ?? nearest} strength={strength} shown={shown} />;
}
