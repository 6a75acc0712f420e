import { compact, list, number, record, text } from '@/foundation/readers';
import { oneOf } from '@/message/readers/tolerant';

import type { VersionRecord } from '../version-words';

export interface Version extends VersionRecord {
  id: string;
  /** Counted from 1. */
  number: number;
}

export interface WholeVersion extends Version {
  title: string;
  content: string;
}

const how = oneOf('written', 'edited', 'rewritten', 'restored');

function readVersion(raw: unknown): Version | null {
  const fields = record(raw);
  const id = text(fields?.id);
  const place = number(fields?.number);
  if (!fields || !id || place === undefined) return null;
  return compact({
    id,
    number: place,
    by: text(fields.by) ?? '',
    how: how(fields.how) ?? 'edited',
    restoredFrom: number(fields.restoredFrom),
    createdAt: number(fields.createdAt) ?? 0,
  });
}

export const readVersions = (raw: unknown): Version[] =>
  (list(raw) ?? []).flatMap((entry) => readVersion(entry) ?? []);

export function readWholeVersion(raw: unknown): WholeVersion | null {
  const version = readVersion(raw);
  const fields = record(raw);
  return version && { ...version, title: text(fields?.title) ?? '', content: text(fields?.content) ?? '' };
}
