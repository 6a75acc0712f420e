import { memo } from 'react';
import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { MARK_GAP, presence } from './chart-model';
import { ChartScrub } from './chart-scrub';
import { DrawIn } from './draw-in';
import { PlotFrameView } from './plot-frame-view';
import type { PlotProps } from './plot-props';
import { dotReadout } from './readouts';
import { DOT_RADIUS, layoutScatter } from './scatter-layout';

const RING = DOT_RADIUS + MARK_GAP + 1;

/** Dots between two value axes. */
export const ScatterPlot = memo(function ScatterPlot({
  spec,
  width,
  height,
  size,
  focus,
  draw,
  hues,
  inks,
  ground,
  muted,
}: PlotProps) {
  const layout = layoutScatter(spec, width, height, hues, size);
  const { targets } = layout;
  return (
    <ChartScrub
      targets={{ axis: 'xy', at: targets }}
      width={width}
      height={height}
      inks={inks}
      marker={(index) => {
        const { x, y } = targets[index]!;
        return (
          <View
            style={{
              position: 'absolute',
              left: x - RING,
              top: y - RING,
              width: 2 * RING,
              height: 2 * RING,
              borderRadius: RING,
              borderWidth: 1.5,
              borderColor: inks.rule,
            }}
          />
        );
      }}
      readout={(index) => dotReadout(spec, targets[index]!.series, targets[index]!.index)}
    >
      <PlotFrameView frame={layout} width={width} height={height} size={size} inks={inks} muted={muted} />
      <DrawIn how={layout.reveal} draw={draw} plot={layout.plot} width={width} height={height}>
        <Svg width={width} height={height}>
          {layout.dots.map(({ series, color, d }) => (
            <Path key={series} d={d} fill={color} fillOpacity={presence(focus, series)} stroke={ground} strokeWidth={MARK_GAP} />
          ))}
        </Svg>
      </DrawIn>
    </ChartScrub>
  );
});
