import { fail } from '@/foundation/haptics';
import { showAlert } from '@/platform/alert';
import { share } from '@/platform/share';

/** Hands a document's text to the system's share sheet. */
export async function shareDocument(title: string, message: string): Promise<void> {
  try {
    await share({ title, message });
  } catch {
    fail();
    showAlert("Couldn't share the document", 'Something went wrong. Try again in a moment.');
  }
}
