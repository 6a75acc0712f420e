import type { ChartSpec } from '@/message/readers/chart';

import type { ChartHues, ChartInks } from './chart-colors';

/** What each kind of plot is given. */
export interface PlotProps {
  spec: ChartSpec;
  width: number;
  height: number;
  /** Of the texts along the axes. */
  size: number;
  /** Which series or slice stands out. */
  focus: number | null;
  onFocus: (focus: number | null) => void;
  /** The marks draw themselves in. */
  draw: boolean;
  hues: ChartHues;
  inks: ChartInks;
  /** What the plot stands on. */
  ground: string;
  muted: string;
  ink: string;
}
