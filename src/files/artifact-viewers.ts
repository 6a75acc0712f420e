import type { ComponentType } from 'react';

import type { DocumentArtifact, HtmlArtifact } from '@/message/artifacts';

import { DocumentViewer } from './documents/document-sheet';
import { PageViewer } from './visuals/page-viewer';

interface ViewerProps<A> {
  artifact: A;
  threadId: string | null;
  visible: boolean;
  onClose: () => void;
}

/** What shows the documents and pages that replies made. A kind without a viewer can't be opened from the files screen. */
export const ARTIFACT_VIEWERS: {
  document?: ComponentType<ViewerProps<DocumentArtifact>>;
  html?: ComponentType<ViewerProps<HtmlArtifact>>;
} = { document: DocumentViewer, html: PageViewer };
