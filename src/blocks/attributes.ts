import { byWord } from '@/foundation/by-word';
import { clamp } from '@/foundation/clamp';

import type { Tone } from './tones';
import type { Attributes } from './ui-node';

/** The first of these attributes that is there, an empty one included. */
export function attr(attrs: Attributes, ...names: string[]): string | undefined {
  const held = names.find((name) => attrs.has(name));
  return held === undefined ? undefined : attrs.get(held);
}

/** An attribute without a value is on. */
export function flag(attrs: Attributes, name: string): boolean {
  const value = attrs.get(name);
  return value !== undefined && !['false', 'no', 'off', '0'].includes(value.trim().toLowerCase());
}

/** Items stand between bars, so that they can hold commas, or between commas. */
export function listOf(text: string | undefined): string[] {
  if (!text) return [];
  return text
    .split(text.includes('|') ? '|' : ',')
    .map((item) => item.trim())
    .filter((item) => item !== '');
}

const TONE_WORDS = byWord<Tone>([
  ['blue info', 'blue'],
  ['orange', 'orange'],
  ['green teal success good positive', 'green'],
  ['yellow amber gold warning warn caution', 'yellow'],
  ['pink', 'pink'],
  ['purple violet', 'purple'],
  ['red danger error critical bad negative', 'red'],
]);

export const toneOf = (text: string | undefined): Tone | undefined =>
  text === undefined ? undefined : TONE_WORDS.get(text.trim().toLowerCase());

type Width = `${number}%` | `${number}px`;

/** The narrowest and the widest length, in points. */
const LEAST = 16;
const MOST = 720;
const EM = 16;

/** Reads a fraction, a percentage or a length. */
export function widthOf(text: string | undefined): Width | undefined {
  const value = text?.trim() ?? '';
  const [, over, under] = /^(\d+)\s*\/\s*(\d+)$/.exec(value) ?? [];
  if (over !== undefined) {
    if (Number(under) === 0) return undefined;
    return `${Math.round(Math.min(1, Number(over) / Number(under)) * 10_000) / 100}%`;
  }
  const [, number, unit = ''] = /^(\d+(?:\.\d+)?)(%|px|r?em)?$/i.exec(value) ?? [];
  if (number === undefined) return undefined;
  if (unit === '%') return `${Math.min(100, Number(number))}%`;
  const length = Number(number) * (/em$/i.test(unit) ? EM : 1);
  // Products such as 1.1 × 16 carry a rounding error, which is no part of the length.
  return `${Number(clamp(length, LEAST, MOST).toPrecision(12))}px`;
}

/** The points of a width that is a length. */
export const pointsOf = (width: Width | undefined): number | undefined =>
  width?.endsWith('px') ? Number.parseFloat(width) : undefined;
