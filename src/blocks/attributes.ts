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
