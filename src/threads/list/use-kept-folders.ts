import { useState } from 'react';

import type { Folder } from '@/thread-data/folders';

const isEqual = (one: ReadonlySet<string>, other: ReadonlySet<string>) =>
  one.size === other.size && [...one].every((id) => other.has(id));

/**
 * The projects that have been open since the list is there. When one of them is folded its rows stay, so that they can
 * be seen closing. The set stays the same object until its members change.
 */
export function useKeptFolders(folders: readonly Folder[], folded: ReadonlySet<string>): ReadonlySet<string> {
  const [kept, setKept] = useState<ReadonlySet<string>>(new Set());
  const next = new Set(folders.map(({ id }) => id).filter((id) => !folded.has(id) || kept.has(id)));
  if (isEqual(next, kept)) return kept;
  setKept(next);
  return next;
}
