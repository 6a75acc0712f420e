/** Making a formatter costs many times what using it does. */
const MOST_FORMATTERS = 48;
const formatters = new Map<string, Intl.NumberFormat>();

function formatterFor(options: Intl.NumberFormatOptions): Intl.NumberFormat {
  const key = JSON.stringify(options);
  let formatter = formatters.get(key);
  if (!formatter) {
    formatter = new Intl.NumberFormat(undefined, options);
    if (formatters.size >= MOST_FORMATTERS) formatters.clear();
    formatters.set(key, formatter);
  }
  return formatter;
}

/** A number in the device's own writing. Throws on options that the system refuses, such as an unknown currency. */
export const formatNumber = (value: number, options: Intl.NumberFormatOptions): string =>
  formatterFor(options).format(value);
