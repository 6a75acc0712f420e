import { forgetOnSignOut } from '@/foundation/forget-user';

/**
 * Who has which file of the person's library: attachments of every list, also those on their way with a message, and the
 * library itself. A file that was made for a message goes with the last attachment that has it.
 */
const holders = new Map<string, Set<string>>();
const madeForMessages = new Set<string>();
forgetOnSignOut('who has which file', () => {
  holders.clear();
  madeForMessages.clear();
});

/** The person wants the file in the library. It never lets go. */
export const LIBRARY = 'library';

/** The holder is the id of an attachment, which stays the same when it leaves its list and comes back. */
export function holdFile(fileId: string, holder: string, isMadeForIt = false): void {
  holders.set(fileId, (holders.get(fileId) ?? new Set<string>()).add(holder));
  if (isMadeForIt) madeForMessages.add(fileId);
}

/** Whether the file is to be deleted: it was made for a message, and nobody has it any more. */
export function letFileGo(fileId: string, holder: string): boolean {
  const left = holders.get(fileId);
  left?.delete(holder);
  if (left?.size) return false;
  holders.delete(fileId);
  return madeForMessages.delete(fileId);
}
