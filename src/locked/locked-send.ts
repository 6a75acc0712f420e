import { fail } from '@/foundation/haptics';
import { showAlert } from '@/platform/alert';

export const NO_LOCKED_FILES = "A locked thread can't take files on the phone yet. Send the words on their own.";

/**
 * Tells why a locked thread can't take a message: its words leave the phone only in sealed form, and nothing on this
 * phone can seal them yet.
 */
export function refuseLockedMessage(attachmentCount: number): null {
  fail();
  showAlert(
    "Couldn't send your message",
    attachmentCount > 0 ? NO_LOCKED_FILES : 'Unlock this thread first.',
  );
  return null;
}
