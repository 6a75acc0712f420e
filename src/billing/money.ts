import { grouped } from '@/foundation/grouped';

/** Such as "$1,234.50". */
export const formatUsd = (amount: number) => dollars(Number.isFinite(amount) ? amount : 0, 2);

/** For what may cost less than a cent, such as "$0.0123". */
export function formatUsdFine(amount: number): string {
  if (!Number.isFinite(amount) || amount <= 0) return '$0.00';
  return amount < 0.0001 ? '<$0.0001' : dollars(amount, 4);
}

function dollars(amount: number, digits: number): string {
  const [whole = '', decimals = ''] = Math.abs(amount).toFixed(digits).split('.');
  return `${amount < 0 ? '-' : ''}$${grouped(whole)}.${decimals.replace(/0+$/, '').padEnd(2, '0')}`;
}

/** Sums are made in whole billionths of a dollar: fractions of a dollar would lose some of it on the way. */
const PARTS = 1_000_000_000;

export const partsOf = (usd: number): number => Math.round(usd * PARTS);
export const usdOf = (parts: number): number => parts / PARTS;

export const sumUsd = (amounts: readonly number[]): number =>
  usdOf(amounts.reduce((sum, amount) => sum + partsOf(amount), 0));
