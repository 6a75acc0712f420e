import { ImageViewer } from '@/media/viewer/image-viewer';

import { ARTIFACT_VIEWERS } from './artifact-viewers';
import { FileSheet } from './file-sheet';
import { useDocument, useHtmlArtifact } from './made-artifacts';
import type { OpenedFile } from './opened-file';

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
  const artifact = useDocument(id);
  const Viewer = ARTIFACT_VIEWERS.document;
  return artifact && Viewer && <Viewer artifact={artifact} threadId={threadId} visible onClose={onClosed} />;
}

function OpenedPage({ id, threadId, onClosed }: MadeProps) {
  const artifact = useHtmlArtifact(id);
  const Viewer = ARTIFACT_VIEWERS.html;
  return artifact && Viewer && <Viewer artifact={artifact} threadId={threadId} visible onClose={onClosed} />;
}
