import { memo } from 'react';
import { StyleSheet } from 'react-native';
import Svg, { Path, Text } from 'react-native-svg';

import { drawnFont } from '@/platform/drawn-font';

import type { ChartInks } from './chart-colors';
import type { PlotFrame } from './plot-frame';

interface PlotFrameViewProps {
  frame: PlotFrame;
  width: number;
  height: number;
  /** Of its texts. */
  size: number;
  inks: ChartInks;
  muted: string;
}

/** The rules behind a plot's marks, and the texts around them. */
export const PlotFrameView = memo(function PlotFrameView({ frame, width, height, size, inks, muted }: PlotFrameViewProps) {
  const font = { fontFamily: drawnFont, fontSize: size, fill: muted };
  return (
    <Svg width={width} height={height} style={styles.frame}>
      {frame.grid && <Path d={frame.grid} stroke={inks.grid} strokeWidth={1} fill="none" />}
      {frame.baseline && <Path d={frame.baseline} stroke={inks.rule} strokeWidth={1} fill="none" />}
      {frame.texts.map(({ x, y, text, anchor }, index) => (
        <Text key={index} {...font} x={x} y={y} textAnchor={anchor}>
          {text}
        </Text>
      ))}
      {frame.captions.map(({ x, y, text, turned }) => (
        <Text
          key={String(turned)}
          {...font}
          x={x}
          y={y}
          textAnchor="middle"
          transform={turned ? `rotate(-90 ${x} ${y})` : undefined}
        >
          {text}
        </Text>
      ))}
    </Svg>
  );
});

const styles = StyleSheet.create({ frame: { position: 'absolute', top: 0, left: 0, pointerEvents: 'none' } });
