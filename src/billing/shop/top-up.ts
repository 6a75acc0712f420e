import { latinDigits } from '@/foundation/latin-digits';

import { billingReturnUrl, type Purchase } from './provider';

export const MIN_TOPUP_USD = 5;
export const MAX_TOPUP_USD = 500;
export const TOPUP_PRESETS = [5, 10, 20];

const MOST_DIGITS = 4;
/** With the mark before them. One more digit tells thousands from cents. */
const CENTS = 4;
const EXTRA_USAGE = 'extra_usage';

export const WHOLE_DOLLARS = `Enter a whole-dollar amount between $${MIN_TOPUP_USD} and $${MAX_TOPUP_USD}.`;

export const isTopUpAmount = (usd: number): boolean =>
  Number.isInteger(usd) && usd >= MIN_TOPUP_USD && usd <= MAX_TOPUP_USD;

/**
 * What stays in the field of what was typed or pasted: the digits, without the currency and the marks between thousands.
 * Any other mark stays: without the one before the cents, "5.00" would be 500 dollars.
 */
export const cleanAmount = (typed: string): string =>
  latinDigits(typed)
    .replace(/[\p{L}\p{Cf}]/gu, '')
    .replace(/^\P{N}*\p{Sc}|\p{Sc}\s*$/gu, '')
    .trim()
    .replace(/[,’'٬](?=\d{3}(?!\d))/g, '')
    .replace(/^(\d+)/, (digits) => digits.slice(0, MOST_DIGITS))
    .slice(0, MOST_DIGITS + CENTS);

/** The whole dollars of an amount, with or without empty cents. Not a number for any other. */
export const dollarsOf = (amount: string): number => Number(/^(\d*)(?:[.,٫]0{0,2})?$/.exec(amount)?.[1] ?? Number.NaN);

/** Why an amount can't be added, or null when it can. */
export function amountProblem(amount: string): string | null {
  const usd = dollarsOf(amount);
  if (Number.isNaN(usd)) return WHOLE_DOLLARS;
  if (usd < MIN_TOPUP_USD) return `Enter at least $${MIN_TOPUP_USD}.`;
  return usd > MAX_TOPUP_USD ? `Enter $${MAX_TOPUP_USD} or less.` : null;
}

export const topUpPurchase = (usd: number): Purchase => ({
  productId: EXTRA_USAGE,
  options: [{ featureId: EXTRA_USAGE, quantity: usd }],
  successUrl: billingReturnUrl('extra-usage'),
});
