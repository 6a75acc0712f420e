import { ConvexError } from 'convex/values';

import { action, final, mutation, query } from '@/foundation/backend/reference';
import { compact, flag, number, record, text } from '@/foundation/readers';

/** The longest text of a memory. */
export const MAX_MEMORY_CONTENT = 1000;
/** The backend lists no more memories than this. */
export const MEMORIES_FETCH_CAP = 500;

type OfId = { id: string };

export const memoryApi = {
  getSettings: query('memory:getMemorySettings'),
  setEnabled: mutation<{ enabled: boolean }>('memory:setMemoryEnabled'),
  list: action('userMemory:listMemories'),
  add: action<{ content: string; isStatic: boolean }>('userMemory:addMemory'),
  edit: action<OfId & { content: string }>('userMemory:editMemory'),
  forget: final(action<OfId>('userMemory:forgetMemory')),
  listSources: action<{ page: number }>('userMemory:listSources'),
  deleteSource: final(action<OfId>('userMemory:deleteSource')),
  forgetEverything: final(action('userMemory:forgetEverything')),
  syncStatus: query('memoryIndex:getStatus'),
  startSync: action('memoryIndex:start'),
};

/** Something that the assistant remembers of the person. */
export interface Memory {
  id: string;
  memory: string;
  /** Always remembered, and shown first. */
  isStatic: boolean;
  updatedAt?: number;
}

/** A chat whose content went into memory. */
export interface MemorySource {
  id: string;
  threadTitle?: string;
  title: string;
  /** "done", "failed" or "unknown"; with any other one it is on its way. */
  status: string;
  summary?: string;
  updatedAt?: number;
}

export function readMemory(raw: unknown): Memory | undefined {
  const fields = record(raw);
  const id = text(fields?.id);
  if (!fields || !id) return undefined;
  return compact({
    id,
    memory: text(fields.memory) ?? '',
    isStatic: flag(fields.isStatic) ?? false,
    updatedAt: number(fields.updatedAt),
  });
}

export function readSource(raw: unknown): MemorySource | undefined {
  const fields = record(raw);
  const id = text(fields?.id);
  if (!fields || !id) return undefined;
  return compact({
    id,
    threadTitle: text(fields.threadTitle),
    title: text(fields.title) ?? '',
    status: text(fields.status) ?? 'unknown',
    summary: text(fields.summary),
    updatedAt: number(fields.updatedAt),
  });
}

export type MemoryRefusal = 'unpaid' | 'unavailable';

const REFUSALS = new Map<unknown, MemoryRefusal>([
  ['Memory is available on paid plans.', 'unpaid'],
  ["Memory isn't configured on this deployment.", 'unavailable'],
]);

/** Why the backend keeps nothing of this person, if that is what an error says. */
export const memoryRefusalOf = (error: unknown) => (error instanceof ConvexError ? REFUSALS.get(error.data) : undefined);

/** The pages of memory show a refusal by themselves, so whoever called stays silent. */
export const isMemoryRefusal = (error: unknown) => memoryRefusalOf(error) !== undefined;
