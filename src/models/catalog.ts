import { useMemo } from 'react';

import { ownWords, TRY_AGAIN } from '@/foundation/backend/errors';
import { useOpenQuery } from '@/foundation/backend/live-query';
import { query } from '@/foundation/backend/reference';
import { EVERYONE, useKept } from '@/foundation/kept-values';
import { compact, list, number, record, text } from '@/foundation/readers';

import { marked } from '@/message/readers/tolerant';
import { EVERY_LEVEL, isLevelWord, NO_THINKING } from './levels';

/** A model as pickers and sends read it. */
export interface ModelEntry {
  key: string;
  name: string;
  fullName?: string;
  /** The maker's name, or that of the subscription it is used through. */
  provider: string;
  /** The maker's mark. */
  iconSvg?: string;
  /** It takes pictures. */
  vision: boolean;
  /** It takes files. */
  files: boolean;
  thinkingLevels: readonly string[];
  /** It paints pictures. */
  image?: true;
  legacy?: true;
  subscription?: { provider: string; model: string };
}

const listEnabled = query('models:listEnabled');
const NO_MODELS: readonly ModelEntry[] = [];

export const listedName = ({ fullName, name }: ModelEntry) => fullName ?? name;

/** Keys of the service's own catalog hold a "/"; no other does. */
export const isCatalogKey = (key: string) => key.includes('/');

interface Catalog {
  models: readonly ModelEntry[];
  loaded: boolean;
  /** Why the service didn't tell its models. */
  problem: string | null;
}

/** The service's models; until it has answered, the last ones that this phone knows. */
export function useCatalog(enabled = true): Catalog {
  const answer = useOpenQuery(listEnabled, enabled ? {} : null);
  const live = checkRows(answer);
  // Without an owner the kept list isn't read from its file, which would only hold up the start of the app.
  const rows = useKept('catalog', enabled ? EVERYONE : '', live, checkRows);
  const models = useMemo(() => (rows ? toCatalog(rows) : NO_MODELS), [rows]);
  return { models, loaded: live !== undefined, problem: answer instanceof Error ? ownWords(answer, TRY_AGAIN) : null };
}

const checkRows = (value: unknown): unknown[] | undefined =>
  Array.isArray(value) && value.every((row) => record(row)) ? value : undefined;

/** Newest first, and older generations after all others. */
export function toCatalog(rows: readonly unknown[]): readonly ModelEntry[] {
  return rows
    .map(toEntry)
    .filter((row) => row !== undefined)
    .sort((one, other) => Number(one.entry.legacy ?? false) - Number(other.entry.legacy ?? false) || other.at - one.at)
    .map(({ entry }) => entry);
}

function toEntry(raw: unknown): { entry: ModelEntry; at: number } | undefined {
  const row = record(raw) ?? {};
  const capabilities = record(row.capabilities);
  const key = text(row.slug);
  const name = text(row.displayName);
  const provider = text(row.company);
  if (!key || !name || !provider || !capabilities || row.tier) return undefined;
  const image = marked(capabilities.imageOutput);
  const entry = compact({
    key,
    name,
    fullName: text(row.modelName),
    provider,
    iconSvg: text(row.iconSvg),
    vision: capabilities.vision === true,
    files: capabilities.files === true,
    thinkingLevels: image || !capabilities.reasoning ? NO_THINKING : levelsIn(capabilities.reasoningLevels),
    image,
    legacy: marked(row.legacy),
  });
  return { entry, at: number(row.createdAt) ?? 0 };
}

function levelsIn(raw: unknown): readonly string[] {
  const levels = (list(raw) ?? []).filter(isLevelWord);
  return levels.length > 0 ? levels : EVERY_LEVEL;
}
