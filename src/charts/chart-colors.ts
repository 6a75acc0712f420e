import { groundColor } from '@/controls/shine/ground';
import { palettes, type Scheme } from '@/foundation/theme/palettes';

/** The colours of what charts plot, the same whatever accent the person has chosen. */
export interface ChartHues {
  series: readonly string[];
  /** For the only series of a chart. */
  solo: string;
  /** For what is summed up as "other", and for series beyond the last colour. */
  other: string;
}

const huesOf = (scheme: Scheme, series: readonly string[]): ChartHues => ({
  series,
  solo: palettes[scheme].primary,
  other: palettes[scheme].foregroundMuted,
});

const HUES: Readonly<Record<Scheme, ChartHues>> = {
  light: huesOf('light', ['#2a78d6', '#eb6834', '#1baf7a', '#eda100', '#e87ba4', '#008300', '#6250d6', '#e34948']),
  dark: huesOf('dark', ['#3987e5', '#d95926', '#199e70', '#c98500', '#d55181', '#0ca30c', '#9085e9', '#e66767']),
};

export const CHART_SERIES_SLOTS = HUES.light.series.length;

export const chartHues = (scheme: Scheme) => HUES[scheme];

/** Readouts are dark in both schemes. */
export const READOUT_HUES = HUES.dark;

/** What stands around the plotted things. */
export interface ChartInks {
  grid: string;
  rule: string;
  band: string;
  readout: string;
  readoutText: string;
}

const INKS: Readonly<Record<Scheme, ChartInks>> = {
  light: {
    grid: 'rgba(0, 0, 0, 0.08)',
    rule: 'rgba(0, 0, 0, 0.18)',
    band: palettes.light.hover,
    readout: 'rgba(28, 28, 27, 0.92)',
    readoutText: '#fafafa',
  },
  dark: {
    grid: 'rgba(255, 255, 255, 0.1)',
    rule: 'rgba(255, 255, 255, 0.24)',
    band: palettes.dark.hover,
    readout: 'rgba(56, 56, 56, 0.92)',
    readoutText: '#f2f2f2',
  },
};

export const chartInks = (scheme: Scheme) => INKS[scheme];

/** What a chart stands on; an inset one lies on a ground of its own within a card. */
export const chartGround = (scheme: Scheme, inset: boolean) =>
  groundColor(palettes[scheme], inset ? 'hover' : 'surface');

export const slotColor = (slot: number, { series, other }: ChartHues) => series[slot] ?? other;

export const isOtherSeries = (name: string) => /^(other|others|rest|remaining)$/i.test(name.trim());

/** A colour for each series. What is summed up takes none of the slots. */
export function seriesColors(names: readonly string[], hues: ChartHues): string[] {
  if (names.length === 1) return [hues.solo];
  let slot = 0;
  return names.map((name) => (isOtherSeries(name) ? hues.other : slotColor(slot++, hues)));
}
