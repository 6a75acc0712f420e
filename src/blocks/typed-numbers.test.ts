/*
 * Checks that typed numbers are read and written in the device's manner, by swapping the app's
 * formatter for `Intl.NumberFormat` in a locale that each case sets.
 */
import { expect, it, vi } from 'vitest';

import { readTyped, writeTyped } from './typed-numbers';

/**
 * Hoisted because vitest lifts `vi.mock` above the imports, and its factory refers to this object.
 */
const device = vi.hoisted(() => ({ locale: 'en-US' }));
vi.mock('@/foundation/format-number', () => ({
  formatNumber: (value: number, options: Intl.NumberFormatOptions) =>
    new Intl.NumberFormat(device.locale, options).format(value),
}));

// The same text can differ by locale: "1,000" is 1000 in en-US, but 1 in de-DE, where the comma is
// the decimal sign.
it.each([
  ['en-US', '1234.5', { '1,000': 1000, '1.50': 1.5, '12,5': 12.5, '1,234,567.8': 1234567.8, '-3': -3, '.5': 0.5, '12’000': 12000, '१२': 12 }],
  ['de-DE', '1234,5', { '12,5': 12.5, '1.000': 1000, '12.5': 12.5, '1.234.567,8': 1234567.8, '1,000': 1, '−3': -3 }],
  ['fr-FR', '1234,5', { '12,5': 12.5, '1 234,5': 1234.5, '1.234': 1.234 }],
  ['de-CH', '1234.5', { '1’234.5': 1234.5, '12,5': 12.5, "12'000": 12000 }],
  ['ar-EG', '١٢٣٤٫٥', { '١٢٫٥': 12.5, '١٬٠٠٠': 1000, '12.5': 12.5, '۱۲': 12 }],
])('reads and writes numbers as in %s', (locale, written, typed) => {
  device.locale = locale;
  expect(writeTyped(1234.5)).toBe(written);
  expect(readTyped(written)).toBe(1234.5);
  expect(Object.fromEntries(Object.keys(typed).map((text) => [text, readTyped(text)]))).toEqual(typed);
  expect(['', 'abc', '-', '1-2'].map(readTyped)).toEqual(Array(4).fill(undefined));
});
