import { clamp } from '@/foundation/clamp';
import type { ChartSpec } from '@/message/readers/chart';
import { formatChartTick, formatChartValue, tickUnit, valueGrain, type NumberStyle } from '@/message/readers/chart-numbers';

import { extentOf, plottedValues } from './chart-model';

const MOST_VALUE_DIGITS = 6;
/** Number formats take no more everywhere. */
const MOST_DIGITS = 20;

/** Which numbers of a scatter chart are meant; all others have one kind only. */
type Axis = 'x' | 'y';

const tickText = (value: number, style: NumberStyle, digits = 0) => formatChartTick(value, style, digits);

/** The texts of an axis's ticks, with all the digits of its step: a rule may not be named after a value beside it. */
export function tickTexts(ticks: readonly number[], style: NumberStyle): string[] {
  const digits = digitsOfTicks(ticks, style);
  return ticks.map((tick) => tickText(tick, style, digits));
}

/** How many digits after the point name each tick exactly. */
function digitsOfTicks(ticks: readonly number[], style: NumberStyle): number {
  const [first = 0, second = first] = ticks;
  // Far from 0 numbers are not quite round themselves. A digit too few is off by a fifth of a step at least.
  const tolerance = Math.abs(second - first) / 20;
  const isExact = (tick: number, digits: number) => {
    const scale = 10 ** digits / tickUnit(tick, style);
    return Math.abs(Math.round(tick * scale) / scale - tick) <= tolerance;
  };
  for (let digits = 0; digits <= MOST_DIGITS; digits += 1)
    if (ticks.every((tick) => isExact(tick, digits))) return digits;
  return MOST_DIGITS;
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

const areApart = (values: readonly number[]) => values.every((value, index) => index === 0 || value !== values[index - 1]);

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
  const most = clamp(needed, 0, MOST_VALUE_DIGITS);
  if (style.format !== 'compact') return most;
  let digits = Math.min(2, most);
  while (digits < most && !readApart(digits)) digits += 1;
  return digits;
}
