import { useLanded } from '@/controls/use-landed';
import { ImageViewerHost } from '@/media/viewer/image-viewer-host';
import type { DocumentArtifact } from '@/message/artifacts';
import { PageSheet } from '@/platform/page-sheet';

import { OpenDocument } from './open-document';

const LANDING_MS = 800;

interface Props {
  document: DocumentArtifact;
  /** Where it was written. */
  threadId: string | null;
  visible: boolean;
  onClose: () => void;
}

/** Shows a document that a reply wrote, to be read, edited and taken back to an earlier version. */
export function DocumentSheet({ document, threadId, visible, onClose }: Props) {
  const { landed, land } = useLanded(LANDING_MS, visible);
  return (
    <PageSheet visible={visible} onClose={onClose} onShow={land}>
      <OpenDocument document={document} threadId={threadId} landed={landed} onClose={onClose} />
      <ImageViewerHost />
    </PageSheet>
  );
}
