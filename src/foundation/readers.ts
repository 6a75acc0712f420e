/** Readers for fields of backend records, whose shape an older or newer backend may change. */

export const text = (value: unknown): string | undefined =>
  typeof value === 'string' && value !== '' ? value : undefined;

export const number = (value: unknown): number | undefined =>
  typeof value === 'number' && Number.isFinite(value) ? value : undefined;

export const flag = (value: unknown): boolean | undefined => (typeof value === 'boolean' ? value : undefined);

/** An empty list counts as absent. */
export const list = (value: unknown): unknown[] | undefined =>
  Array.isArray(value) && value.length > 0 ? value : undefined;

/** Any object, a list included. */
export const record = (value: unknown): Record<string, unknown> | null =>
  typeof value === 'object' && value !== null ? (value as Record<string, unknown>) : null;

/** The record that a text in JSON holds; null when it holds anything else. */
export function recordIn(json: string): Record<string, unknown> | null {
  try {
    return record(JSON.parse(json));
  } catch {
    return null;
  }
}

/** The record without its absent fields; fields that hold null stay. */
export function compact<T extends object>(fields: T): Compact<T> {
  // A plain loop: opening a thread does this for every record of every message.
  const kept: Record<PropertyKey, unknown> = {};
  for (const name of Object.keys(fields) as (keyof T)[]) if (fields[name] !== undefined) kept[name] = fields[name];
  return kept as Compact<T>;
}

/** Fields that may be absent become optional, as they are left out. */
export type Compact<T> = { [K in keyof T as undefined extends T[K] ? never : K]: T[K] } & {
  [K in keyof T as undefined extends T[K] ? K : never]?: Exclude<T[K], undefined>;
};
