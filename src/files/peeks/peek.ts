import { dropOldest } from '@/foundation/drop-oldest';
import { fileKind } from '@/foundation/file-kinds/describe-file';

import { documentPeek, rollerLine, type PeekBlock } from './document-peek';

/** The few lines that stand for a file on its tile. */
export type Peek =
  | { kind: 'lines'; lines: readonly string[]; language?: string }
  | { kind: 'prose'; blocks: readonly PeekBlock[] };

/** Something that the person keeps, as far as its peek needs to know. */
export interface PeekItem {
  kind: 'file' | 'document' | 'page';
  id: string;
  name: string;
  /** Another time is another version. */
  updatedAt: number;
  /** Of files: */
  url?: string | null;
  type?: string;
  size?: number;
}

const MOST_LINES = 14;
const LONGEST_LINE = 120;

/** Whether an item has a peek at all, and how its text is read. */
export function peekStyleOf({ kind, name, type = '', url }: PeekItem): 'prose' | 'lines' | null {
  if (kind === 'document') return 'prose';
  if (kind !== 'file' || !url) return null;
  switch (fileKind({ name, type })) {
    case 'markdown':
      return 'prose';
    case 'code':
    case 'table':
    case 'json':
      return 'lines';
    default:
      return null;
  }
}

export const hasPeek = (item: PeekItem) => peekStyleOf(item) !== null;

export function linesOf(text: string, language?: string): Peek | null {
  const lines = text
    .split('\n', MOST_LINES)
    .map((line) => rollerLine(line.replace(/\r$/, '')).slice(0, LONGEST_LINE));
  if (lines.every((line) => line.trim() === '')) return null;
  return { kind: 'lines', lines, ...(language && { language }) };
}

export function proseOf(text: string): Peek | null {
  const blocks = documentPeek(text);
  return blocks.length > 0 ? { kind: 'prose', blocks } : null;
}

/** The text without the half line at the end of a file that was `cut`. */
export function wholeLinesOf(text: string, cut: boolean): string {
  const end = cut ? text.lastIndexOf('\n') : 0;
  return end > 0 ? text.slice(0, end) : text;
}

export const languageOfName = (name: string) => /\.([a-z\d]{1,8})$/i.exec(name.trim())?.[1]?.toLowerCase();

/** Keeps the peeks that were fetched last, each for one version of its item. */
export function createPeekCache(most: number) {
  const entries = new Map<string, { updatedAt: number; peek: Peek | null }>();
  return {
    get(key: string, version: number) {
      const entry = entries.get(key);
      return entry?.updatedAt === version ? entry : undefined;
    },
    set(key: string, version: number, peek: Peek | null) {
      entries.delete(key);
      entries.set(key, { updatedAt: version, peek });
      dropOldest(entries, most);
    },
    clear: () => entries.clear(),
    get size() {
      return entries.size;
    },
  };
}
