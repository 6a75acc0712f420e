import { memo, useState, type ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';

import { useTheme } from '@/foundation/theme/theme';
import type { ChartSpec } from '@/message/readers/chart';
import { layoutDirection } from '@/platform/layout-direction';

import { useAxisTextSize } from './axis-text-size';
import { BarsAcrossPlot } from './bars-across-plot';
import { CartesianPlot } from './cartesian-plot';
import { chartGround, chartHues, chartInks } from './chart-colors';
import { ChartKey, keyShape, SliceKey } from './chart-key';
import { PIE_SIZE, PLOT_HEIGHT, plotHeight } from './chart-model';
import { chartWords } from './chart-words';
import { PiePlot } from './pie-plot';
import type { PlotProps } from './plot-props';
import { ScatterPlot } from './scatter-plot';
import { keyItems } from './slices';
import { useLaidWidth } from './use-laid-width';

const PLOTS: Record<ChartSpec['type'], ComponentType<PlotProps>> = {
  line: CartesianPlot,
  area: CartesianPlot,
  bar: CartesianPlot,
  hbar: BarsAcrossPlot,
  scatter: ScatterPlot,
  pie: PiePlot,
};

/** From this width on a pie's legend stands beside it. */
const WIDE = 448;

interface ChartStageProps {
  spec: ChartSpec;
  /** The plot draws itself in. */
  draw: boolean;
  /** It stands on a surface within a card. */
  inset: boolean;
}

/** A chart with its legend. */
export const ChartStage = memo(function ChartStage({ spec, draw, inset }: ChartStageProps) {
  const { width, box } = useLaidWidth();
  const [picked, setFocus] = useState<number | null>(null);
  const { colors, scheme, pictured } = useTheme();
  const size = useAxisTextSize();
  const hues = chartHues(scheme);
  const items = keyItems(spec, hues);
  // What was picked may have gone with a change of the chart.
  const focus = picked !== null && picked < items.length ? picked : null;

  const isPie = spec.type === 'pie';
  const height = plotHeight(spec);
  const plotWidth = isPie ? Math.min(PIE_SIZE, width) : width;
  const Plot = PLOTS[spec.type];
  const plot = plotWidth > 0 && (
    <Plot
      spec={spec}
      width={plotWidth}
      height={height}
      size={size}
      focus={focus}
      onFocus={setFocus}
      draw={draw}
      hues={hues}
      inks={chartInks(scheme)}
      // A card lets the wallpaper through, and a patch of the full colour would stand out.
      ground={pictured ? colors.card : chartGround(scheme, inset)}
      muted={colors.foregroundMuted}
      ink={colors.foreground}
    />
  );

  if (isPie) {
    return (
      <View {...box} style={[styles.pie, width >= WIDE && styles.wide]}>
        <View style={[styles.plot, { width: plotWidth || PIE_SIZE, height }]}>{plot}</View>
        <View style={width >= WIDE ? styles.beside : styles.below}>
          <SliceKey items={items} focus={focus} onFocus={setFocus} />
        </View>
      </View>
    );
  }
  return (
    <View {...box}>
      <View accessible role="img" aria-label={chartWords(spec)} style={[styles.plot, { height }]}>
        {plot}
      </View>
      <ChartKey items={items} shape={keyShape(spec.type)} focus={focus} onFocus={setFocus} />
    </View>
  );
});

const styles = StyleSheet.create({
  // Plots grow from the left on phones of every language.
  plot: layoutDirection('ltr'),
  pie: { minHeight: PLOT_HEIGHT, alignItems: 'center', justifyContent: 'center', gap: 16 },
  wide: { flexDirection: 'row', justifyContent: 'flex-start', gap: 32 },
  beside: { flex: 1 },
  below: { alignSelf: 'stretch', alignItems: 'center' },
});
