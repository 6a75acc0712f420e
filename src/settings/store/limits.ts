/** What the backend takes of a person's own servers and skills. Lengths count as text fields do. */
export const MAX_SERVER_NAME = 60;
export const MAX_SERVER_URL = 2048;
export const MAX_HEADERS = 10;
export const MAX_HEADER_NAME = 120;
export const MAX_HEADER_VALUE = 4096;
export const MAX_SKILL_NAME = 60;
export const MAX_SKILL_DESCRIPTION = 240;
export const MAX_SKILL_INSTRUCTIONS = 100_000;
export const MAX_CUSTOM_SKILLS = 20;

export const CUSTOM_SKILLS_FULL = `You can have up to ${MAX_CUSTOM_SKILLS} custom skills. Remove one first.`;

export interface NameEntry {
  id: string;
  name: string;
}

const plain = (name: string) => name.trim().toLowerCase();

export const sameName = (one: string, other: string) => plain(one) === plain(other);

/** Whether something else than the item `except` has this name. */
export const nameTaken = (entries: readonly NameEntry[], name: string, except?: string) =>
  entries.some((entry) => entry.id !== except && sameName(entry.name, name));
