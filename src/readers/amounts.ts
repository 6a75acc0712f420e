import { tidyNumber } from './cell-text';

/** Writes an amount as its workbook wants it, with its currency. */
export type AmountLook = (amount: number) => string;

/** Notes on a country, which hold a dollar sign of their own. */
const COUNTRY = /\[\$-[^\]]*\]/g;
const CURRENCY = /\[\$[^\]]|\p{Sc}/u;

/** Words in quotes, a sign as it is, what only leaves room, a currency or another note in brackets, and places for digits. */
const PARTS = /"([^"]*)"?|\\(.)|[_*].|\[\$([^\]-]*)[^\]]*\]|\[[^\]]*\]|([#0?][#0?,.]*|\.[#0?]+)|(.)/gsu;

function digitsOf(amount: number, places: string): string {
  const [whole = '', fraction = ''] = places.split('.');
  const [thousands = ''] = /,*$/.exec(places)!;
  const most = fraction.replace(/[^#0?]/g, '').length;
  const least = fraction.replace(/[^0]/g, '').length;
  const scaled = Number((amount / 1000 ** thousands.length).toPrecision(15));
  const [integer = '', decimals = ''] = scaled.toFixed(most).split('.');
  const shown = (integer === '0' ? '' : integer).padStart(whole.replace(/[^0]/g, '').length, '0');
  const grouped = /[#0?],+[#0?]/.test(whole) ? shown.replace(/\B(?=(?:\d{3})+$)/g, ',') : shown;
  const kept = decimals.slice(0, least) + decimals.slice(least).replace(/0+$/, '');
  return grouped + (kept && `.${kept}`);
}

/** Nothing for a format without a currency. */
export function amountLookOf(formatCode: string): AmountLook | undefined {
  if (!CURRENCY.test(formatCode.replace(COUNTRY, ''))) return undefined;
  const sections = formatCode.match(/(?:"[^"]*"?|\\.|\[[^\]]*\]|[^;])+/gs) ?? [];
  return (amount) => {
    const own = amount < 0 ? sections[1] : amount === 0 ? sections[2] : undefined;
    const size = Math.abs(amount);
    if (size >= 1e15) return tidyNumber(amount);
    const written = (own ?? sections[0] ?? '').replace(
      PARTS,
      (_, quoted?: string, escaped?: string, currency?: string, places?: string, sign?: string) =>
        quoted ?? escaped ?? currency ?? (places ? digitsOf(size, places) : (sign ?? '')),
    );
    return (amount < 0 && own === undefined ? '-' : '') + written.trim();
  };
}
