import { memo } from 'react';
import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { layoutBarsAcross } from './bars-across-layout';
import { READOUT_HUES } from './chart-colors';
import { presence, seriesInk } from './chart-model';
import { ChartScrub } from './chart-scrub';
import { DrawIn } from './draw-in';
import { PlotFrameView } from './plot-frame-view';
import type { PlotProps } from './plot-props';
import { categoryReadout } from './readouts';

/** A row of bars for each category. */
export const BarsAcrossPlot = memo(function BarsAcrossPlot({
  spec,
  width,
  height,
  size,
  focus,
  draw,
  hues,
  inks,
  muted,
}: PlotProps) {
  const layout = layoutBarsAcross(spec, width, height, hues, size);
  const { plot, centers, band, bars } = layout;
  const colors = seriesInk(spec, READOUT_HUES);
  return (
    <ChartScrub
      targets={{ axis: 'y', at: centers }}
      width={width}
      height={height}
      inks={inks}
      under
      marker={(index) => (
        <View
          style={{
            position: 'absolute',
            left: plot.left,
            width: plot.right - plot.left,
            top: centers[index]! - band / 2,
            height: band,
            backgroundColor: inks.band,
          }}
        />
      )}
      readout={(index) => categoryReadout(spec, index, colors)}
    >
      <PlotFrameView frame={layout} width={width} height={height} size={size} inks={inks} muted={muted} />
      <DrawIn how={layout.reveal} draw={draw} plot={plot} width={width} height={height}>
        <Svg width={width} height={height}>
          {bars.map(({ series, color, d }) => (
            <Path key={series} d={d} fill={color} fillOpacity={presence(focus, series)} />
          ))}
        </Svg>
      </DrawIn>
    </ChartScrub>
  );
});
