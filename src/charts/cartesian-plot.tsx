/*
 * Draws upright bars, lines and areas from one computed layout. `layoutCartesian` turns the spec
 * into paths and places, `FramedPlot` gets these as its frame and the category centers as targets
 * along x, and `Marks` paints the paths inside it. The two markers read the same layout by
 * category index, so what is pointed out lines up with what is drawn.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { layoutCartesian, type CartesianLayout } from './cartesian-layout';
import { READOUT_HUES, type ChartInks } from './chart-colors';
import { MARK_GAP, presence, seriesInk } from './chart-model';
import { FramedPlot } from './framed-plot';
import type { PlotProps } from './plot-props';
import { categoryReadout } from './readouts';

/** Upright bars, lines and areas. */
export const CartesianPlot = memo(function CartesianPlot(props: PlotProps) {
  const { spec, width, height, size, focus, hues, inks, ground } = props;
  const layout = layoutCartesian(spec, width, height, hues, size);
  const colors = seriesInk(spec, READOUT_HUES);
  // Bars are marked by a band as wide as their category's room. Lines and areas get a thin rule
  // with a dot on each series that has a value there.
  const isBars = spec.type === 'bar';
  return (
    <FramedPlot
      {...props}
      frame={layout}
      targets={{ axis: 'x', at: layout.centers }}
      under={isBars}
      marker={(index) =>
        isBars ? (
          <BandMarker layout={layout} index={index} color={inks.band} />
        ) : (
          <LineMarker layout={layout} index={index} inks={inks} ground={ground} />
        )
      }
      readout={(index) => categoryReadout(spec, index, colors)}
    >
      <Marks layout={layout} focus={focus} width={width} height={height} />
    </FramedPlot>
  );
});

/** As a dot of the line's own width a single value would be lost from sight. */
const LONE_DOT = 6;

/**
 * `focus` is the number of the series that stands out, or null when none does. `presence` turns it
 * into an opacity for each series.
 */
interface MarksProps {
  layout: CartesianLayout;
  focus: number | null;
  width: number;
  height: number;
}

/**
 * Later paths cover earlier ones in an SVG, so washes come first and lines lie over them. The
 * layout leaves the lists that don't fit the chart's type empty, so no type is asked for here. A
 * wash's own opacity is multiplied by `presence`, so it stays faint even in focus. Lone values
 * show as dots because a round cap gives even a path without length the full stroke width; an
 * empty path is left out.
 */
const Marks = memo(function Marks({ layout, focus, width, height }: MarksProps) {
  return (
    <Svg width={width} height={height}>
      {layout.washes.map(({ series, color, d, opacity }) => (
        <Path key={`wash ${series}`} d={d} fill={color} fillOpacity={opacity * presence(focus, series)} />
      ))}
      {layout.bars.map(({ series, color, d }) => (
        <Path key={`bar ${series}`} d={d} fill={color} fillOpacity={presence(focus, series)} />
      ))}
      {layout.strokes.map(({ series, color, d }) => (
        <Path
          key={`line ${series}`}
          d={d}
          fill="none"
          stroke={color}
          strokeOpacity={presence(focus, series)}
          strokeWidth={2}
          strokeLinejoin="round"
          strokeLinecap="round"
        />
      ))}
      {layout.lone.map(
        ({ series, color, d }) =>
          d !== '' && (
            <Path
              key={`lone ${series}`}
              d={d}
              fill="none"
              stroke={color}
              strokeOpacity={presence(focus, series)}
              strokeWidth={LONE_DOT}
              strokeLinecap="round"
            />
          ),
      )}
    </Svg>
  );
});

/**
 * `index` counts categories, and reads both `centers` and the inner lists of `points`.
 */
interface MarkerProps {
  layout: CartesianLayout;
  index: number;
}

function BandMarker({ layout, index, color }: MarkerProps & { color: string }) {
  const { centers, band, plot } = layout;
  // The center is the middle of the band: at center 50 with a band of 20 the marker reaches from
  // 40 to 60, over the whole height of the plot.
  const place = { left: centers[index]! - band / 2, width: band, top: plot.top, height: plot.bottom - plot.top };
  return <View style={[styles.marker, place, { backgroundColor: color }]} />;
}

/**
 * The diameter with the border included, since React Native counts borders as part of the width.
 */
const DOT = 10;

function LineMarker({ layout, index, inks, ground }: MarkerProps & { inks: ChartInks; ground: string }) {
  const { centers, plot, points, strokes } = layout;
  const x = centers[index]!;
  // Rounded to a whole number so the thin rule stays sharp. The dots keep the exact x, so they sit
  // on the line.
  const rule = { left: Math.round(x), width: 1, top: plot.top, height: plot.bottom - plot.top };
  return (
    <>
      <View style={[styles.marker, rule, { backgroundColor: inks.rule }]} />
      {strokes.map(({ series, color }) => {
        // The heights come from `points` and the colours from `strokes`, matched by series number.
        // A missing value is null and gets no dot. The test is explicit because a height of 0 is a
        // valid place at the top.
        const y = points[series]?.[index];
        if (y === null || y === undefined) return null;
        const place = { left: x - DOT / 2, top: y - DOT / 2 };
        return (
          <View key={series} style={[styles.marker, styles.dot, place, { backgroundColor: color, borderColor: ground }]} />
        );
      })}
    </>
  );
}

/**
 * The dot's border has the colour of the ground, which parts the dot from the line running through
 * it.
 */
const styles = StyleSheet.create({
  marker: { position: 'absolute' },
  dot: { width: DOT, height: DOT, borderRadius: DOT / 2, borderWidth: MARK_GAP },
});
