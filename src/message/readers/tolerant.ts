/** Readers for fields of replies, beside those of the foundation. What is not valid counts as absent. */

/** One of a few words. */
export const oneOf =
  <T extends string>(...words: T[]) =>
  (value: unknown): T | undefined =>
    words.find((word) => word === value);

/** A mark that only true sets. */
export const marked = (value: unknown): true | undefined => (value === true ? true : undefined);

export const isWebAddress = (value: unknown): value is string =>
  typeof value === 'string' && /^https?:\/\//i.test(value);

/** The entries of a list that can be read; an empty list counts as absent. */
export function each<T>(value: unknown, read: (entry: unknown) => T | undefined): T[] | undefined {
  if (!Array.isArray(value)) return undefined;
  const entries = value.map((entry) => read(entry)).filter((entry) => entry !== undefined);
  return entries.length > 0 ? entries : undefined;
}
