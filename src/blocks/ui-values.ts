/*
 * Converts the values that controls hold: from text to numbers or booleans, and back to text for
 * showing. `toNumber` is lenient about how people write numbers, whereas `coerce` turns only
 * plainly written ones into numbers and keeps other text.
 */
import { formatNumber } from '@/foundation/format-number';
import { latinDigits } from '@/foundation/latin-digits';

/** What a control of a block can hold. Undefined is a value that can't be had. */
export type UiValue = undefined | null | boolean | number | string | readonly string[];

const NUMBER = /^[+-]?(\d+(\.\d*)?|\.\d+)(e[+-]?\d+)?$/i;
/**
 * Without exponents, so `coerce` leaves "1e3" as text while `toNumber` reads 1000.
 */
const PLAIN_NUMBER = /^[+-]?(\d+(\.\d*)?|\.\d+)$/;

/** A comma that can't part thousands: "12,5", "0,125", "1.234,567". */
const DECIMAL_COMMA = /^([+-]?[\d.]*),(\d{1,2}|\d{4,}|(?<=^[+-]?0,|\..*,)\d+)$/;

export function toNumber(value: UiValue): number | undefined {
  if (typeof value === 'number') return Number.isFinite(value) ? value : undefined;
  if (typeof value === 'boolean') return value ? 1 : 0;
  if (typeof value !== 'string') return undefined;
  // The order matters: a decimal comma must become a point before the remaining commas are
  // dropped. "1.234,5" becomes "1234.5", but "1,234" has three digits after its comma and becomes
  // "1234". A percent sign is just removed, so "50%" is 50.
  const digits = latinDigits(value)
    .replace(/[\s$€£¥%٬]|(?<=\d)[’'](?=\d{3})/g, '')
    .replace('٫', '.')
    .replace(DECIMAL_COMMA, (_, whole: string, fraction: string) => `${whole.replaceAll('.', '')}.${fraction}`)
    .replaceAll(',', '');
  // The test comes first because `Number('')` would be 0.
  return NUMBER.test(digits) ? Number(digits) : undefined;
}

/** The value that an attribute's text stands for. */
export function coerce(text: string | undefined): null | boolean | number | string {
  if (text === undefined) return null;
  const word = text.trim();
  if (/^(true|false)$/i.test(word)) return word.toLowerCase() === 'true';
  // Text that is no number comes back untrimmed.
  return PLAIN_NUMBER.test(word) ? Number(word) : text;
}

/** The texts "0" and "false" are true, too. */
export const isTruthy = (value: UiValue): boolean => (Array.isArray(value) ? value.length > 0 : Boolean(value));

const NOTHING = '–';

export function formatValue(value: UiValue): string {
  if (value === undefined || value === null) return NOTHING;
  if (typeof value === 'boolean') return value ? 'Yes' : 'No';
  if (typeof value === 'string') return value;
  if (typeof value !== 'number') return value.join(', ');
  if (!Number.isFinite(value)) return NOTHING;
  return formatNumber(value, { maximumFractionDigits: 2 });
}

export function withUnit(text: string, unit: string | undefined): string {
  if (!unit) return text;
  // "5" becomes "$5", "5 kg" or "5%", depending on the unit.
  if (/^[$€£¥₹₩₽]$/.test(unit)) return unit + text;
  return /^[a-z]/i.test(unit) ? `${text} ${unit}` : text + unit;
}

/**
 * Lists are equal when they hold the same items in the same order; anything else is compared
 * strictly, so 1 and "1" differ.
 */
export function sameValue(one: UiValue, other: UiValue): boolean {
  if (!Array.isArray(one) || !Array.isArray(other)) return one === other;
  return one.length === other.length && one.every((item, index) => item === other[index]);
}
