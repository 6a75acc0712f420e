import { useEffect, useRef, useState } from 'react';

import type { DocumentArtifact } from '@/message/artifacts';

import { unsavedContent, useDocumentSaves } from './document-saves';

/** The answer to a save may come before the document itself shows the saved text. */
const SETTLE_MS = 1000;

/** The text of a document while it is edited. Changes from elsewhere come in, but never over what isn't saved yet. */
export function useDocumentEditing({ id, content: live }: DocumentArtifact) {
  const { status, save } = useDocumentSaves(id);
  const { unsaved } = status;
  const [content, setContent] = useState(() => unsavedContent(id) ?? live);
  /** What the page said last. */
  const latest = useRef(content);
  const seen = useRef(live);

  useEffect(() => {
    const isNew = seen.current !== live;
    seen.current = live;
    // A letter may have come in since this was rendered.
    if (unsaved || unsavedContent(id) !== undefined) return;
    const adopt = () => {
      latest.current = live;
      setContent(live);
    };
    if (isNew || live === latest.current) {
      adopt();
      return;
    }
    const timer = setTimeout(adopt, SETTLE_MS);
    return () => clearTimeout(timer);
  }, [id, live, unsaved]);

  const [getLatest] = useState(() => () => latest.current);
  return {
    /** For the page that shows it. */
    content,
    getLatest,
    onChange(text: string) {
      save(text, latest.current);
      latest.current = text;
    },
    saveError: status.error,
  };
}
