/*
 * Draws each arc as a full circle whose dash pattern shows just one stretch of it, turned to where
 * that stretch starts.
 */
import { View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';

import type { RingArc } from './check-segments';
import { useCheckColors } from './use-check-colors';

const SIZE = 26;
const CENTRE = SIZE / 2;
const RADIUS = 10;
/**
 * The circumference, about 62.8, turns a share into a dash length: a quarter is a dash of 15.7 and
 * a space of 47.1, which add up to one turn, so the dash shows once. The 90 degrees taken off the
 * rotation move the start from three o'clock to the top.
 */
const TURN = 2 * Math.PI * RADIUS;

/** How the checks stand, at a glance: it begins at the top and runs clockwise. */
export function CheckRing({ arcs }: { arcs: readonly RingArc[] }) {
  const colors = useCheckColors();
  return (
    <View aria-hidden>
      <Svg width={SIZE} height={SIZE}>
        {arcs.map(({ status, start, length }) => (
          <Circle
            key={start}
            cx={CENTRE}
            cy={CENTRE}
            r={RADIUS}
            fill="none"
            stroke={colors[status]}
            strokeWidth={4}
            strokeDasharray={[length * TURN, TURN - length * TURN]}
            transform={`rotate(${start * 360 - 90} ${CENTRE} ${CENTRE})`}
          />
        ))}
      </Svg>
    </View>
  );
}
