import { amountLookOf, type AmountLook } from './amounts';
import { formatMoment, tidyNumber, twoDigits } from './cell-text';

/** Hours, minutes or seconds that go on counting, in brackets as a format has them: "[h]" shows a day and a half as 36. */
type Elapsed = `[${string}]`;

/** How a workbook wants a number shown, as far as a preview follows it. */
export type NumberLook = 'plain' | 'percent' | 'date' | 'time' | 'moment' | Elapsed | AmountLook;

/** Words in quotes, single signs, gaps as wide as a sign, fillers, and notes on colour, currency or country. */
const DECORATION = /"[^"]*"?|[\\_*].|\[(?!(?:h+|m+|s+)\])[^[\]]*\]/gis;

export function lookOf(formatCode: string): NumberLook {
  const code = formatCode.replace(DECORATION, '').trim().toLowerCase();
  if (code === 'general') return 'plain';
  const hasDay = /[dy]/.test(code);
  const hasTime = /[hs]/.test(code);
  if (hasDay) return hasTime ? 'moment' : 'date';
  const [elapsed] = /\[[hms]+\]/.exec(code) ?? [];
  if (elapsed) return elapsed as Elapsed;
  if (hasTime) return 'time';
  if (code.includes('m')) return 'date';
  return code.includes('%') ? 'percent' : (amountLookOf(formatCode) ?? 'plain');
}

/** Formats that no workbook spells out, from one number to another. */
const BUILT_IN: readonly (readonly [number, number, NumberLook])[] = [
  [9, 10, 'percent'],
  [14, 17, 'date'],
  [18, 21, 'time'],
  [22, 22, 'moment'],
  [27, 36, 'date'],
  [45, 45, 'time'],
  [46, 46, '[h]'],
  [47, 47, 'time'],
  [50, 58, 'date'],
];

export const builtInLook = (id: number): NumberLook =>
  BUILT_IN.find(([first, last]) => id >= first && id <= last)?.[2] ?? 'plain';

const DAY = 86_400_000;
/** Days are counted from the end of 1899, or from the start of 1904. */
const DAYS_TO_1970 = 25_569;
const DAYS_TO_1904 = 1462;

function elapsedText(days: number, look: Elapsed): string {
  const seconds = Math.round((Math.abs(days) * DAY) / 1000);
  const sign = days < 0 && seconds > 0 ? '-' : '';
  const first = (value: number) => sign + String(Math.floor(value)).padStart(look.length - 2, '0');
  const rest = seconds % 60;
  if (look.startsWith('[s')) return first(seconds);
  if (look.startsWith('[m')) return `${first(seconds / 60)}:${twoDigits(rest)}`;
  const minutes = twoDigits(Math.floor(seconds / 60) % 60);
  return `${first(seconds / 3600)}:${minutes}${rest > 0 ? `:${twoDigits(rest)}` : ''}`;
}

export function numberText(value: number, look: NumberLook, is1904: boolean): string {
  if (look === 'plain') return tidyNumber(value);
  if (look === 'percent') return `${tidyNumber(value * 100)}%`;
  if (typeof look === 'function') return look(value);
  if (look !== 'date' && look !== 'time' && look !== 'moment') return elapsedText(value, look);
  const days = value + (is1904 ? DAYS_TO_1904 : 0);
  const moment = Math.round((days - DAYS_TO_1970) * DAY);
  if (look === 'time' || (days < 1 && look !== 'date')) return formatMoment(moment, false, true);
  return formatMoment(moment, true, look === 'moment' && !Number.isInteger(days));
}
