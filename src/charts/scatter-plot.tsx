/*
 * Draws a scatter chart inside the shared frame, with one path per series. The layout's flat list
 * of targets ties the parts together: the frame gets it for finding a dot, and marker and readout
 * look up the index they are given in that same list.
 */
import { memo } from 'react';
import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { MARK_GAP, presence } from './chart-model';
import { FramedPlot } from './framed-plot';
import type { PlotProps } from './plot-props';
import { dotReadout } from './readouts';
import { DOT_RADIUS, layoutScatter } from './scatter-layout';

/**
 * Half the side of the ring's square, and its corner radius too, which makes it a circle. It has
 * to grow with the dot to stay clear of it.
 */
const RING = DOT_RADIUS + MARK_GAP + 1;

/** Dots between two value axes. */
export const ScatterPlot = memo(function ScatterPlot(props: PlotProps) {
  const { spec, width, height, size, focus, hues, inks, ground } = props;
  const layout = layoutScatter(spec, width, height, hues, size);
  const { targets } = layout;
  return (
    <FramedPlot
      {...props}
      frame={layout}
      targets={{ axis: 'xy', at: targets }}
      marker={(index) => {
        // The index runs through the dots of all series, so the readout has to translate it back
        // into a series and a place within it.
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
      <Svg width={width} height={height}>
        {layout.dots.map(({ series, color, d }) => (
          <Path key={series} d={d} fill={color} fillOpacity={presence(focus, series)} stroke={ground} strokeWidth={MARK_GAP} />
        ))}
      </Svg>
    </FramedPlot>
  );
});
