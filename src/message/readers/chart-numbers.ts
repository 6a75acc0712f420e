import { formatNumber } from '@/foundation/format-number';
import { roundTo } from '@/foundation/round-to';

import type { ChartSpec } from './chart';

/** How numbers read in charts, in the device's own language. */

export type NumberStyle = Pick<ChartSpec, 'format' | 'currency'>;

/** As many digits after the point as still tell something. */
function digitsOf(value: number): number {
  const magnitude = Math.abs(value);
  if (Number.isInteger(value) || magnitude >= 100) return 0;
  return magnitude >= 1 ? 1 : 2;
}

const plain = (value: number, digits = digitsOf(value)) => formatNumber(value, { maximumFractionDigits: digits });

const withMinus = (text: string) => text.replace('-', '−');

/**
 * The unit in which a value is written, and how many digits at most stand after its point. More of them can be asked
 * for, where values would otherwise read alike.
 */
export function valueGrain(value: number, { format, currency }: NumberStyle, digits = 0) {
  const magnitude = Math.abs(value);
  if (format === 'compact') {
    const [unit] = SIZES.find(([size]) => magnitude >= size) ?? [1];
    return { unit, digits: Math.max(1, digits) };
  }
  if (format !== 'currency' || !currency) return { unit: 1, digits: Math.max(digitsOf(value), digits) };
  return { unit: 1, digits: magnitude < 1000 || digits > 0 ? Math.max(2, digits) : 0 };
}

/** With as many more digits after the point as are asked for. */
export function formatChartValue(value: number, style: NumberStyle, more = 0): string {
  const { format, currency } = style;
  const { digits } = valueGrain(value, style, more);
  if (format === 'percent') return withMinus(`${plain(value, digits)}%`);
  if (format === 'compact') return withMinus(compactNumber(value, digits));
  const money = format === 'currency' && currency ? inCurrency(value, currency, digits) : null;
  return withMinus(money ?? plain(value, Math.max(digitsOf(value), more)));
}

/** Large ticks are written short, and shares never. */
const isShortTick = (value: number, { format }: NumberStyle) =>
  format === 'compact' || (format !== 'percent' && Math.abs(value) >= 10_000);

/** The unit in which a tick is written. */
export const tickUnit = (value: number, style: NumberStyle) =>
  isShortTick(value, style) ? valueGrain(value, { format: 'compact' }).unit : 1;

/** With as many more digits after the point as are asked for. */
export function formatChartTick(value: number, style: NumberStyle, more = 0): string {
  const { format, currency } = style;
  if (format === 'percent') return withMinus(`${plain(value, Math.max(1, more))}%`);
  const magnitude = Math.abs(value);
  const short = isShortTick(value, style);
  const sign = format === 'currency' && currency ? signOf(currency) : '';
  const digits = Math.max(short ? 2 : digitsOf(value), more);
  return `${value < 0 ? '−' : ''}${sign}${short ? compactNumber(magnitude, digits) : plain(magnitude, digits)}`;
}

export function formatShare(fraction: number): string {
  const share = fraction * 100;
  return share > 0 && share < 1 ? '<1%' : `${Math.round(share)}%`;
}

/** Null when the currency's code is not accepted. */
function inCurrency(value: number, currency: string, digits: number): string | null {
  try {
    return formatNumber(value, { style: 'currency', currency, minimumFractionDigits: 0, maximumFractionDigits: digits });
  } catch {
    return null;
  }
}

/** What the language puts beside an amount. iPhones can't tell the parts of a formatted number. */
const signOf = (currency: string) => inCurrency(0, currency, 0)?.replace(/\s*\p{Nd}\s*/u, '') ?? '';

const SIZES = [
  [1e12, 'T'],
  [1e9, 'B'],
  [1e6, 'M'],
  [1e3, 'K'],
] as const;

let isCompactKnown: boolean | undefined;

function compactNumber(value: number, digits: number): string {
  isCompactKnown ??= formatNumber(1e9, { notation: 'compact' }) !== formatNumber(1e9, {});
  return isCompactKnown
    ? formatNumber(value, { notation: 'compact', maximumFractionDigits: digits })
    : shortNumber(value, digits);
}

/** The same with English letters, for iPhones, whose number formats have no compact notation. */
export function shortNumber(value: number, digits: number): string {
  const inUnits = (size: number) => roundTo(value / size, digits);
  // What rounds up to a thousand of one unit is written in the next.
  const [size, letter] = SIZES.find(([each]) => Math.abs(inUnits(each / 1000)) >= 1000) ?? [1, ''];
  return formatNumber(inUnits(size), { maximumFractionDigits: digits, useGrouping: false }) + letter;
}
