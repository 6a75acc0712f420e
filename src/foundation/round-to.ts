/**
 * Rounded to so many digits after the point, with halves away from zero. The number counts as it is written: 1.005 is a
 * half, although the nearest that a computer can hold lies a little below. What rounds to zero has no sign.
 */
export function roundTo(value: number, digits: number): number {
  const decimals = String(value).split('.')[1] ?? '';
  const isHalf = decimals.length === digits + 1 && decimals.endsWith('5');
  return Number((isHalf ? Number(`${value}1`) : value).toFixed(digits)) + 0;
}
