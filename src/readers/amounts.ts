import { grouped } from '@/foundation/grouped';

import { tidyNumber } from './cell-text';

/** Writes an amount as its workbook wants it, with its currency. */
export type AmountLook = (amount: number) => string;

/** Notes on a country, which hold a dollar sign of their own. */
const COUNTRY = /\[\$-[^[\]]*\]/g;
const CURRENCY = /\[\$[^\]]|\p{Sc}/u;

/** Words in quotes, a sign as it is, what only leaves room, a currency or another note in brackets, and places for digits. */
const PARTS = /"([^"]*)"?|\\(.)|[_*].|\[\$([^[\]-]*)(?:-[^[\]]*)?\]|\[[^[\]]*\]|([#0?][#0?,.]*|\.[#0?]+)|(.)/gsu;

function digitsOf(amount: number, places: string): string {
  const [whole = '', fraction = ''] = places.split('.');
  const [thousands = ''] = /(?<!,),+$/.exec(places) ?? [];
  const most = fraction.replace(/[^#0?]/g, '').length;
  const least = fraction.replace(/[^0]/g, '').length;
  const scaled = Number((amount / 1000 ** thousands.length).toPrecision(15));
  const [integer = '', decimals = ''] = scaled.toFixed(most).split('.');
  const shown = (integer === '0' ? '' : integer).padStart(whole.replace(/[^0]/g, '').length, '0');
  const integerPart = /[#0?],+[#0?]/.test(whole) ? grouped(shown) : shown;
  const kept = decimals.slice(0, least) + decimals.slice(least).replace(/(?<!0)0+$/, '');
  return integerPart + (kept && `.${kept}`);
}

const CONDITION = /^(?:\[[^\]]*\])*?\[([<>]=?|<>|=)\s*(-?[\d.]+)\]/;

/** Whether a number is in order with a condition such as "[>=1000]". */
function meets(amount: number, sign: string, limit: number): boolean {
  if (sign === '<>') return amount !== limit;
  return (sign.includes('=') && amount === limit) || (sign.startsWith('<') && amount < limit) || (sign.startsWith('>') && amount > limit);
}

/** Which part of a format writes a number: the first whose condition it meets, or else the last one. */
function partFor(amount: number, parts: readonly string[]): number {
  const last = Math.min(parts.length, 3) - 1;
  const usual = [last === 2 ? '>' : '>=', '<'];
  for (let index = 0; index < last; index += 1) {
    const [, sign = usual[index]!, limit = 0] = CONDITION.exec(parts[index]!) ?? [];
    if (meets(amount, sign, Number(limit))) return index;
  }
  return last;
}

/** A part for all negative numbers, and for no others, has its own way to tell that they are. */
const tellsNegative = (part: number, parts: readonly string[]) =>
  [-Number.MIN_VALUE, -Infinity].every((amount) => partFor(amount, parts) === part) &&
  [Number.MIN_VALUE, Infinity].every((amount) => partFor(amount, parts) !== part);

/** Nothing for a format without a currency. */
export function amountLookOf(formatCode: string): AmountLook | undefined {
  if (!CURRENCY.test(formatCode.replace(COUNTRY, ''))) return undefined;
  const sections = formatCode.match(/(?:"[^"]*"?|\\.|\[[^[\]]*\]|[^;])+/gs) ?? [];
  return (amount) => {
    const part = partFor(amount, sections);
    const size = Math.abs(amount);
    if (size >= 1e15) return tidyNumber(amount);
    const written = (sections[part] ?? '').replace(
      PARTS,
      (_, quoted?: string, escaped?: string, currency?: string, places?: string, sign?: string) =>
        quoted ?? escaped ?? currency ?? (places ? digitsOf(size, places) : (sign ?? '')),
    );
    return (amount < 0 && !tellsNegative(part, sections) ? '-' : '') + written.trim();
  };
}
