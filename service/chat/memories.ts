/*
 * Holds the rows of an account's memory and of the chats that fed it, and guards the way to them.
 * Callers go through open, which turns away free accounts, has begin fill the tables the first
 * time, and hands back the writer. The sample rows follow from their index, so apart from their
 * times they come out the same each time.
 */
import { ConvexError } from 'convex/values';

import type { MutationContext } from '../backend/functions';
import { table, type Writer } from '../backend/tables';
import { isFree } from '../billing/account';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

type Memory = { id: string; memory: string; isStatic: boolean; updatedAt?: number };
export const memories = table<Memory>('memories');

/** A chat whose content went into memory. */
type Source = { id: string; threadTitle?: string; title: string; status: string; summary?: string; updatedAt?: number };
export const sources = table<Source>('memorySources');

const begun = table<{ id: 'begun' }>('memoryBegun');

const PLACES = ['the harbour', 'a night train', 'the allotment', 'their workshop', 'the choir'];
const FACTS = [
  'Writes notes about {place} on Sundays',
  'Prefers metric units when {place} comes up',
  'Is planning a small exhibition about {place}',
  'Asked for shorter answers on {place}',
  'Met an old friend at {place} last spring, and wants to write to her about the photographs that they took there together before the end of the year',
];

/**
 * The 73 generated rows step through the five facts first and the places second, which gives 25
 * different sentences. From index 25 on they repeat, so a number tells them apart: index 25 reads
 * "Writes notes about the harbour on Sundays (27)" and has the id memory-27.
 */
const seedMemories = (): Memory[] => [
  { id: 'memory-0', memory: 'Is allergic to shellfish', isStatic: true, updatedAt: Date.now() - 70 * DAY },
  { id: 'memory-1', memory: 'Speaks Danish and English', isStatic: true },
  ...Array.from({ length: 73 }, (_, index) => ({
    id: `memory-${index + 2}`,
    memory: `${(FACTS[index % FACTS.length] ?? '').replace('{place}', PLACES[Math.floor(index / FACTS.length) % PLACES.length] ?? '')}${index < 25 ? '' : ` (${index + 2})`}`,
    isStatic: index % 30 === 7,
    updatedAt: Date.now() - index * 11 * HOUR,
  })),
];

const STATUSES = ['done', 'done', 'processing', 'failed', 'unknown'];

/**
 * Spreading false adds nothing, so indexes 3, 10, 17 and so on have no threadTitle at all. Index
 * 12 becomes "Planning the allotment, part 3", is processing and has a summary.
 */
const seedSources = (): Source[] =>
  Array.from({ length: 45 }, (_, index) => ({
    id: `source-${index}`,
    ...(index % 7 !== 3 && { threadTitle: `Planning ${PLACES[index % PLACES.length]}, part ${Math.floor(index / PLACES.length) + 1}` }),
    title: `Chat ${index + 1}`,
    status: STATUSES[index % STATUSES.length] ?? 'done',
    ...(index % 2 === 0 && { summary: 'What they hope to finish by the summer, and who helps with it.' }),
    updatedAt: Date.now() - index * 9 * HOUR,
  }));

/** Every account begins with some memories and synced chats. */
export function begin(db: Writer): void {
  // The marker row decides, not whether the tables are empty. Otherwise an account that had
  // removed all its memories would get them back.
  if (db.get(begun, 'begun')) return;
  db.add(begun, { id: 'begun' });
  for (const memory of seedMemories()) db.add(memories, memory);
  for (const source of seedSources()) db.add(sources, source);
}

/** Memory is for those who pay. */
export function open({ db, account }: Pick<MutationContext, 'db' | 'account'>): Writer {
  // This comes before begin, so that a refused account is left without sample rows.
  if (isFree(db, account)) throw new ConvexError('Memory is available on paid plans.');
  begin(db);
  return db;
}
