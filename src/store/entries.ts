import { flag, number, record, text } from '@/foundation/readers';

interface EntryFields {
  /** Of the whole catalogue: an app and a skill may have the same id at the backend. */
  id: string;
  name: string;
  description: string;
  author: string | null;
  verified: boolean;
  category: string;
  logoUrl: string | null;
  /** The person has it, and an app is connected. */
  installed: boolean;
}

export interface KeyField {
  key: string;
  label: string;
}

export interface AppEntry extends EntryFields {
  kind: 'app';
  listingId: string;
  auth: 'none' | 'key' | 'oauth';
  /** The sign-in page belongs to a service in between. */
  hosted: boolean;
  fields: readonly KeyField[];
  instructions: string | null;
  /** The person's own server for this app. */
  installedId: string | null;
  /** Installed, but not signed in to. */
  unfinished: boolean;
  multiAccount: boolean;
  accountCount: number;
}

interface SkillEntry extends EntryFields {
  kind: 'skill';
  skillId: string;
}

export type StoreEntry = AppEntry | SkillEntry;

export const appEntryId = (listingId: string) => `app:${listingId}`;
export const skillEntryId = (skillId: string) => `skill:${skillId}`;

type Row = Readonly<Record<string, unknown>>;

/** The entries of a list that have what an entry can't do without. */
export function readEach<T>(rows: unknown, read: (row: Row) => T | null): T[] {
  if (!Array.isArray(rows)) return [];
  const entries: T[] = [];
  for (const row of rows) {
    const fields = record(row);
    const entry = fields && read(fields);
    if (entry) entries.push(entry);
  }
  return entries;
}

const shared = (row: Row, name: string) => ({
  name,
  description: text(row.description) ?? '',
  author: text(row.author) ?? null,
  verified: flag(row.verified) ?? false,
  category: text(row.category) ?? '',
  logoUrl: text(row.logoUrl) ?? null,
});

function authOf({ authMode, composioConnect }: Row): AppEntry['auth'] {
  if (authMode === 'oauth' || composioConnect === true) return 'oauth';
  return authMode === 'apiKey' ? 'key' : 'none';
}

const toKeyField = (field: Row): KeyField | null => {
  const key = text(field.key);
  return key ? { key, label: text(field.label) ?? key } : null;
};

function toApp(row: Row): AppEntry | null {
  const listingId = text(row.id);
  const name = text(row.name);
  if (!listingId || !name) return null;
  const installed = row.installedConnected === true;
  const installedId = text(row.installedServerId) ?? null;
  return {
    kind: 'app',
    id: appEntryId(listingId),
    listingId,
    auth: authOf(row),
    hosted: row.composioConnect === true,
    fields: readEach(row.authFields, toKeyField),
    instructions: text(row.authInstructions)?.trim() || null,
    installed,
    installedId,
    unfinished: installedId !== null && !installed,
    multiAccount: row.multiAccount === true,
    accountCount: number(row.accountCount) ?? (installed ? 1 : 0),
    // At the end of a record, spreading costs a twentieth.
    ...shared(row, name),
  };
}

function toSkill(row: Row): SkillEntry | null {
  const skillId = text(row.id);
  const name = text(row.name);
  if (!skillId || !name) return null;
  return { kind: 'skill', id: skillEntryId(skillId), skillId, installed: row.installed === true, ...shared(row, name) };
}

const { compare } = new Intl.Collator();

/** Apps and skills as the backend lists them, by name. */
export function toEntries(apps: unknown, skills: unknown): StoreEntry[] {
  return [...readEach(apps, toApp), ...readEach(skills, toSkill)].sort((one, other) => compare(one.name, other.name));
}

/** The entries that today's picks name; some may have left the store. */
export function toPicks(answer: unknown, entries: readonly StoreEntry[]): StoreEntry[] {
  const byId = new Map(entries.map((entry) => [entry.id, entry]));
  return readEach(record(answer)?.picks, ({ kind, id }) => {
    const known = text(id);
    return (known && byId.get(kind === 'integration' ? appEntryId(known) : skillEntryId(known))) || null;
  });
}
