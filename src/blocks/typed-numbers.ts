import { formatNumber } from '@/foundation/format-number';
import { latinDigits } from '@/foundation/latin-digits';

import { toNumber } from './ui-values';

/** Numbers as people type them, in the writing of their device. */

const LATIN = [...'0123456789'];

/** The digits and signs that the device writes numbers with. */
function writing() {
  const digits = LATIN.map((digit) => formatNumber(Number(digit), {}));
  const signIn = (text: string) => [...text].find((sign) => !digits.includes(sign));
  return { digits, decimal: signIn(formatNumber(1.5, {})) ?? '.', group: signIn(formatNumber(12_345_678, {})) };
}

const SIGNS = /[.,’'٫٬]/g;

/** These part nothing but thousands. */
const NO_DECIMAL = /[’'٬]/;

/** A sign between digits is the decimal sign, unless the device parts thousands with it and three digits follow. */
export function readTyped(text: string): number | undefined {
  const { decimal, group } = writing();
  const plain = latinDigits(text.replace(/[\u200e\u200f\u061c]/g, '').replace('\u2212', '-'));
  const signs: readonly string[] = plain.match(SIGNS) ?? [];
  const last = signs.at(-1);
  if (last === undefined) return toNumber(plain);
  const at = plain.lastIndexOf(last);
  const partsThousands = last === group && last !== decimal && /^\d{3}(?!\d)/.test(plain.slice(at + 1));
  const isDecimal = signs.indexOf(last) === signs.length - 1 && !partsThousands && !NO_DECIMAL.test(last);
  const whole = plain.slice(0, at).replace(SIGNS, '');
  return toNumber(`${whole}${isDecimal ? '.' : ''}${plain.slice(at + 1)}`);
}

/** Written to be typed on: without signs between the thousands. */
export function writeTyped(value: number): string {
  const { digits, decimal } = writing();
  return [...String(value)].map((sign) => (sign === '.' ? decimal : (digits[LATIN.indexOf(sign)] ?? sign))).join('');
}
