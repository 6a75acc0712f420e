import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { useColors } from '@/foundation/theme/theme';

import { Dressed } from './dressed';
import { GROW_BOTH } from './flex';
import type { Modifiers } from './modifiers';
import { slicePath } from './slice-path';
import { useParsed } from './use-parsed';

interface ChartPoint {
  /** Names the slice. */
  x: string | number;
  y: number;
  color?: string;
}

interface PieStyle {
  /** As a part of the outer radius: a ring has one. */
  innerRadius?: number;
  /** Half of the gap between neighbours, in points along the outer edge. */
  angularInset?: number;
  opacity?: number;
}

interface ChartProps {
  data: readonly ChartPoint[];
  /** Only pies are drawn. */
  type?: 'line' | 'pie';
  pieStyle?: PieStyle;
  modifiers?: Modifiers;
}

/** A slice that goes all the way round. */
const WHOLE = 0.9999;

function slicesOf(data: readonly ChartPoint[], side: number, { innerRadius = 0, angularInset = 0 }: PieStyle) {
  const total = data.reduce((sum, { y }) => sum + Math.max(0, y), 0);
  if (total <= 0) return [];
  const radius = side / 2;
  const inner = radius * innerRadius;
  const gap = (2 * angularInset) / (2 * Math.PI * radius);
  const draw = (start: number, end: number) => slicePath(radius, radius, radius, inner, start, end);
  let from = 0;
  return data.map(({ x, y, color }) => {
    const share = Math.max(0, y) / total;
    const start = from;
    from += share;
    const trim = share > gap ? gap / 2 : 0;
    // An arc from a point to itself draws nothing, so a full ring has two.
    const path = share >= WHOLE ? `${draw(0, 0.5)} ${draw(0.5, 1)}` : draw(start + trim, from - trim);
    return { key: String(x), color, path };
  });
}

export function Chart({ data, type = 'line', pieStyle = {}, modifiers }: ChartProps) {
  const parsed = useParsed(modifiers);
  const { foreground } = useColors();
  const [side, setSide] = useState(0);
  return (
    <Dressed parsed={parsed} grow={GROW_BOTH}>
      {(style) => (
        <View
          onLayout={({ nativeEvent }) => setSide(Math.floor(Math.min(nativeEvent.layout.width, nativeEvent.layout.height)))}
          style={[styles.box, style]}
        >
          {side > 0 && (
            <Svg width={side} height={side}>
              {type === 'pie' &&
                slicesOf(data, side, pieStyle).map(({ key, color, path }) => (
                  <Path key={key} d={path} fill={color ?? foreground} opacity={pieStyle.opacity ?? 1} />
                ))}
            </Svg>
          )}
        </View>
      )}
    </Dressed>
  );
}

const styles = StyleSheet.create({ box: { flexGrow: 1, flexShrink: 1, alignItems: 'center', justifyContent: 'center' } });
