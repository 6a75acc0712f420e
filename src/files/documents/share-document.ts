import { shareOrTell } from '@/foundation/share-or-tell';
import { share } from '@/platform/share';

/** Hands a document's text to the system's share sheet. */
export const shareDocument = (title: string, message: string): Promise<void> =>
  shareOrTell(() => share({ title, message }), "Couldn't share the document");
