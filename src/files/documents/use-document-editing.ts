import { useEffect, useState } from 'react';

import { saveNow, useSaveStatus } from '@/app-state/save-as-typed';
import { useStore } from '@/foundation/store';
import type { DocumentArtifact } from '@/message/artifacts';

import { createPageText } from './page-text';
import { documentPlace } from './saved-document';

/** The text of a document while it is edited. It is saved by itself. */
export function useDocumentEditing({ id, content: live }: DocumentArtifact, threadId: string | null) {
  const [page] = useState(() => createPageText(documentPlace(id, threadId), live));
  useEffect(() => page.start(), [page]);
  // What was refused is tried again.
  useEffect(() => saveNow(documentPlace(id, threadId).at), [id, threadId]);
  useEffect(() => page.follow(live), [page, live]);
  const { error } = useSaveStatus(documentPlace(id, threadId).at);
  return {
    /** For the page that shows it. */
    content: useStore(page.content),
    getLatest: page.getLatest,
    onChange: page.type,
    saveError: error,
  };
}
