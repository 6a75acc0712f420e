import { createPref, personal } from '@/foundation/prefs';
import { useStore } from '@/foundation/store';

/** The folders that are folded in the thread list, as their ids with commas between them. */
const foldedPref = personal(createPref('threads.folded-folders', '', () => true));

const idsIn = (stored: string): ReadonlySet<string> => new Set(stored ? stored.split(',') : []);
const store = (ids: Iterable<string>) => foldedPref.set([...ids].join(','));

export const useFoldedFolders = () => idsIn(useStore(foldedPref));

export function setFolderFolded(folderId: string, folded: boolean): void {
  const ids = new Set(idsIn(foldedPref.get()));
  if (folded) ids.add(folderId);
  else ids.delete(folderId);
  store(ids);
}

/** Forgets the folders that are gone. */
export function keepFoldedFolders(ids: ReadonlySet<string>): void {
  const folded = [...idsIn(foldedPref.get())];
  const left = folded.filter((id) => ids.has(id));
  if (left.length < folded.length) store(left);
}
