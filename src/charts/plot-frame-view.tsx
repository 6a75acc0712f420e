/*
 * Draws the still parts of a plot from a finished frame: grid and baseline as strokes in an Svg,
 * then tick texts and captions above it. All share the plot's coordinates, so nothing is computed
 * here. Captions are keyed by whether they are turned, so a frame may hold at most one of each
 * kind.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import type { ChartInks } from './chart-colors';
import type { PlotFrame } from './plot-frame';
import { PlotText } from './plot-text';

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
  const font = { size, color: muted };
  return (
    <View style={[styles.frame, { width, height }]}>
      <Svg width={width} height={height}>
        {frame.grid && <Path d={frame.grid} stroke={inks.grid} strokeWidth={1} fill="none" />}
        {frame.baseline && <Path d={frame.baseline} stroke={inks.rule} strokeWidth={1} fill="none" />}
      </Svg>
      {frame.texts.map((mark, index) => (
        <PlotText key={index} {...mark} {...font} />
      ))}
      {frame.captions.map((caption) => (
        <PlotText key={String(caption.turned)} {...caption} {...font} anchor="middle" />
      ))}
    </View>
  );
});

/**
 * Lies out of the layout flow so that the marks can share its area, and lets touches pass.
 */
const styles = StyleSheet.create({ frame: { position: 'absolute', top: 0, left: 0, pointerEvents: 'none' } });
