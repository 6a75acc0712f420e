import { useEffect, useState } from 'react';

import type { DocumentArtifact } from '@/message/artifacts';
import { PageSheet } from '@/platform/page-sheet';

import { OpenDocument } from './open-document';

/** A sheet that doesn't say when it has come in counts as in after this time. */
const LANDING_MS = 800;

interface Props {
  document: DocumentArtifact;
  visible: boolean;
  onClose: () => void;
}

/** Shows a document that a reply wrote, to be read, edited and taken back to an earlier version. */
export function DocumentSheet({ document, visible, onClose }: Props) {
  const [landed, setLanded] = useState(false);
  if (!visible && landed) setLanded(false);
  useEffect(() => {
    if (!visible) return;
    const timer = setTimeout(() => setLanded(true), LANDING_MS);
    return () => clearTimeout(timer);
  }, [visible]);
  return (
    <PageSheet visible={visible} onClose={onClose} onShow={() => setLanded(true)}>
      <OpenDocument document={document} landed={visible && landed} onClose={onClose} />
    </PageSheet>
  );
}

/** The same, as the files screen opens what it lists. */
export const DocumentViewer = ({ artifact, visible, onClose }: Omit<Props, 'document'> & { artifact: DocumentArtifact }) => (
  <DocumentSheet document={artifact} visible={visible} onClose={onClose} />
);
