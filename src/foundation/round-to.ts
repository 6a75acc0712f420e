/**
 * Rounded to so many digits after the point, with halves away from zero. The number counts as it is written: 1.005 is a
 * half, although the nearest that a computer can hold lies a little below. What rounds to zero has no sign.
 */
export function roundTo(value: number, digits: number): number {
  if (Number.isInteger(value)) return value + 0;
  const written = String(value);
  // Those with an exponent are tiny.
  const decimals = written.includes('e') ? Infinity : written.length - written.indexOf('.') - 1;
  if (decimals <= digits) return value;
  const isHalf = decimals === digits + 1 && written.endsWith('5');
  const up = () => Number(written.slice(0, -1)) + Math.sign(value) * 10 ** -digits;
  return Number((isHalf ? up() : value).toFixed(digits)) + 0;
}
