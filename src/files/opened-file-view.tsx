/*
 * Chooses a viewer by the kind of the opened file. Pictures and plain files bring all that their
 * viewer is given, while documents, pages and visuals come as a bare id. Their records are
 * followed again here, so an open viewer is handed changes as they come.
 */
import { ImageViewer } from '@/media/viewer/image-viewer';

import { DocumentSheet } from './documents/document-sheet';
import { FileSheet } from './file-sheet';
import { useDocument, useHtmlArtifact } from './made-artifacts';
import type { OpenedFile } from './opened-file';
import { PageViewer } from './visuals/page-viewer';

interface Props {
  file: OpenedFile;
  threadId: string;
  onClosed: () => void;
}

/** Shows what was opened, in the viewer that suits it. */
export function OpenedFileView({ file, threadId, onClosed }: Props) {
  switch (file.kind) {
    case 'document':
      return <OpenedDocument id={file.id} threadId={threadId} onClosed={onClosed} />;
    case 'page':
    case 'visual':
      return <OpenedPage id={file.id} threadId={threadId} onClosed={onClosed} />;
    case 'pictures':
      return <ImageViewer request={file.request} onClosed={onClosed} />;
    case 'file':
      return <FileSheet file={file.file} visible onClose={onClosed} />;
  }
}

type MadeProps = Omit<Props, 'file'> & { id: string };

function OpenedDocument({ id, threadId, onClosed }: MadeProps) {
  const document = useDocument(id);
  // Draws nothing while the record is unknown or gone, without calling onClosed. The parent still
  // holds the id, so the sheet appears once the record is there.
  return document && <DocumentSheet document={document} threadId={threadId} visible onClose={onClosed} />;
}

function OpenedPage({ id, threadId, onClosed }: MadeProps) {
  const page = useHtmlArtifact(id);
  return page && <PageViewer artifact={page} threadId={threadId} visible onClose={onClosed} />;
}
