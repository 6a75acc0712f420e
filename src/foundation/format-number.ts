import { roundTo } from './round-to';

interface NumberWriting {
  /** Three, unless another number is given. */
  maximumFractionDigits?: number;
  minimumFractionDigits?: number;
  useGrouping?: boolean;
  style?: 'currency';
  currency?: string;
  notation?: 'compact';
}

/** Making a formatter costs many times what using it does. */
const MOST_FORMATTERS = 48;
const formatters = new Map<string, Intl.NumberFormat>();

function formatterFor(writing: NumberWriting, maximumFractionDigits: number): Intl.NumberFormat {
  const key = JSON.stringify(writing);
  let formatter = formatters.get(key);
  if (!formatter) {
    // eslint-disable-next-line no-restricted-syntax -- everybody else comes here
    formatter = new Intl.NumberFormat(undefined, { ...writing, maximumFractionDigits });
    if (formatters.size >= MOST_FORMATTERS) formatters.clear();
    formatters.set(key, formatter);
  }
  return formatter;
}

/**
 * A number in the device's own writing. Throws on options that the system refuses, such as an unknown currency.
 * iPhones would round halves to the even digit, whatever they are asked, so nothing is left for them to round. They have
 * no compact notation; where there is one, the system rounds in its units by itself.
 */
export function formatNumber(value: number, writing: NumberWriting): string {
  const { maximumFractionDigits = 3, notation } = writing;
  const formatter = formatterFor(writing, maximumFractionDigits);
  return formatter.format(notation ? value : roundTo(value, maximumFractionDigits));
}
