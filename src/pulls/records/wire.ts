import { record } from '@/foundation/readers';
import { isWebAddress } from '@/message/readers/tolerant';

/**
 * What one of the person's computers tells about a pull request comes from many code hosts. Reading it never fails:
 * what is of the wrong kind counts as absent.
 */

/** A plain object; a list is none. */
export const fieldsOf = (value: unknown) => (Array.isArray(value) ? null : record(value));

export const listOf = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : []);

export const wordsIn = (value: unknown) => listOf(value).filter((entry) => typeof entry === 'string');

export const textOf = (value: unknown) => (typeof value === 'string' ? value : '');

/** A whole number above 0, or 0. */
export const countOf = (value: unknown) =>
  typeof value === 'number' && Number.isFinite(value) && value > 0 ? Math.floor(value) : 0;

/** Milliseconds of a written time. */
export function timeOf(value: unknown): number | undefined {
  const time = typeof value === 'string' ? Date.parse(value) : NaN;
  return Number.isNaN(time) ? undefined : time;
}

export const webLink = (value: unknown) => (isWebAddress(value) ? value : undefined);

/** Each entry as `read` takes it; those that it refuses are left out. */
export const readEach = <T>(value: unknown, read: (entry: unknown) => T | null | undefined): T[] =>
  listOf(value).flatMap((entry) => read(entry) ?? []);
