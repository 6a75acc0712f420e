/*
 * Draws a chart with lying bars. `layoutBarsAcross` computes the places on render, `FramedPlot`
 * gets them as its frame with the row centers as targets along y, and the bar paths go in as its
 * children. Marker and readout are functions of a row's index, which has to count in the order of
 * `centers`.
 */
import { memo } from 'react';
import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { layoutBarsAcross } from './bars-across-layout';
import { READOUT_HUES } from './chart-colors';
import { presence, seriesInk } from './chart-model';
import { FramedPlot } from './framed-plot';
import type { PlotProps } from './plot-props';
import { categoryReadout } from './readouts';

/** A row of bars for each category. */
export const BarsAcrossPlot = memo(function BarsAcrossPlot(props: PlotProps) {
  const { spec, width, height, size, focus, hues, inks } = props;
  const layout = layoutBarsAcross(spec, width, height, hues, size);
  const { plot, centers, band, bars } = layout;
  // Readouts are dark in both schemes, so their colours come from the dark hues, while the bars
  // get theirs from `hues` through the layout.
  const colors = seriesInk(spec, READOUT_HUES);
  return (
    <FramedPlot
      {...props}
      frame={layout}
      targets={{ axis: 'y', at: centers }}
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
      <Svg width={width} height={height}>
        {bars.map(({ series, color, d }) => (
          <Path key={series} d={d} fill={color} fillOpacity={presence(focus, series)} />
        ))}
      </Svg>
    </FramedPlot>
  );
});
