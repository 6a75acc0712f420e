import type { ChartSpec } from '@/message/readers/chart';
import { formatChartTick, formatChartValue, valueGrain, type NumberStyle } from '@/message/readers/chart-numbers';

import { extentOf, plottedValues } from './chart-model';

const MOST_VALUE_DIGITS = 6;
/** Number formats take no more everywhere. */
const MOST_DIGITS = 20;

/** Which numbers of a scatter chart are meant; all others have one kind only. */
type Axis = 'x' | 'y';

export const tickText = (value: number, style: NumberStyle) => formatChartTick(value, style);

/** The texts of an axis's ticks. Where neighbours would read alike all get more digits. */
export function tickTexts(ticks: readonly number[], style: NumberStyle): string[] {
  let texts = ticks.map((tick) => tickText(tick, style));
  const [first = 0, second = first] = ticks;
  for (let digits = digitsOfStep(second - first); !areApart(texts) && digits <= MOST_DIGITS; digits += 1)
    texts = ticks.map((tick) => formatChartTick(tick, style, digits));
  return texts;
}

const areApart = (texts: readonly (string | number)[]) =>
  texts.every((text, index) => index === 0 || text !== texts[index - 1]);

/** After the point. */
function digitsOfStep(step: number): number {
  // Steps are the differences of rounded numbers, and so not quite round themselves.
  const [, digits = '', power = '0'] = /^\d\.(\d*?)0*e(.+)$/.exec(step.toExponential(3)) ?? [];
  return Math.max(0, digits.length - Number(power));
}

/** A value as readouts, legends and tables write it. A style without series is that of a number on its own. */
export function valueText(value: number, style: ChartSpec | NumberStyle, axis: Axis = 'y'): string {
  return formatChartValue(value, style, 'series' in style ? digitsFor(style, axis) : 0);
}

const known = new WeakMap<ChartSpec, Partial<Record<Axis, number>>>();

function digitsFor(spec: ChartSpec, axis: Axis): number {
  const digits = known.get(spec) ?? {};
  known.set(spec, digits);
  return (digits[axis] ??= digitsThatTell(numbersOf(spec, axis), spec));
}

const numbersOf = (spec: ChartSpec, axis: Axis) =>
  spec.type === 'scatter'
    ? spec.series.flatMap(({ points = [] }) => points.map((point) => point[axis]))
    : plottedValues(spec);

/** How many digits after the point a chart's values need so that those a hundredth of their spread apart read apart. */
function digitsThatTell(values: readonly number[], style: NumberStyle): number {
  const extent = extentOf(values);
  if (!extent || extent.low === extent.high) return 0;
  const sorted = [...new Set(values)].sort((one, other) => one - other);
  const readApart = (more: number) =>
    areApart(
      sorted.map((value) => {
        const { unit, digits } = valueGrain(value, style, more);
        const scale = 10 ** digits / unit;
        return Math.round(value * scale) / scale;
      }),
    );
  if (readApart(0)) return 0;

  const { unit } = valueGrain(Math.max(Math.abs(extent.low), Math.abs(extent.high)), style);
  const needed = Math.ceil(-Math.log10((extent.high - extent.low) / 100 / unit) - 1e-9);
  const most = Math.min(Math.max(needed, 0), MOST_VALUE_DIGITS);
  if (style.format !== 'compact') return most;
  let digits = Math.min(2, most);
  while (digits < most && !readApart(digits)) digits += 1;
  return digits;
}
