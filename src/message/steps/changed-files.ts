import { counted } from '@/foundation/counted';

import type { toChangedFiles } from '../readers/step-items';

type ChangedFile = NonNullable<ReturnType<typeof toChangedFiles>>[number];

interface FileChange {
  changed?: readonly ChangedFile[];
}

/** The files that steps changed, each once. */
export function changedFiles(...steps: readonly FileChange[]): ChangedFile[] {
  const files = new Map<string, ChangedFile>();
  for (const file of steps.flatMap(({ changed = [] }) => changed)) if (!files.has(file.path)) files.set(file.path, file);
  return [...files.values()];
}

/** "notes.md", "3 files", or "files" when they are not known. */
export function filesInWords(files: readonly ChangedFile[]): string {
  if (files.length > 1) return counted(files.length, 'file');
  return files[0] ? fileNameOf(files[0].path) : 'files';
}

export const fileNameOf = (path: string) => path.split(/[\\/]/).findLast((part) => part !== '') ?? path;

/** The lines that came and went, as in "+12 −3". */
export function lineCounts({ added = 0, removed = 0 }: { added?: number; removed?: number }): string | undefined {
  return [added && `+${added}`, removed && `−${removed}`].filter(Boolean).join(' ') || undefined;
}
