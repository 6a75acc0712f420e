import { fail } from '@/foundation/haptics';
import { showAlert } from '@/platform/alert';

/**
 * Tells why a locked thread can't take a message: its words leave the phone only in sealed form, and nothing on this
 * phone can seal them yet.
 */
export function refuseLockedMessage(attachmentCount: number): null {
  fail();
  showAlert(
    "Couldn't send your message",
    attachmentCount > 0
      ? "A locked thread can't take files on the phone yet. Send the words on their own."
      : 'Unlock this thread first.',
  );
  return null;
}
