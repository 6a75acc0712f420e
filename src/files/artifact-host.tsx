import { createContext, useContext, useState, type ReactNode } from 'react';

import { noteMove } from '@/app-state/place';
import { useLingeringValue } from '@/controls/use-lingering';
import { readsLiveData, type Artifact } from '@/message/artifacts';

import { DocumentSheet } from './documents/document-sheet';
import { useDocument, useHtmlArtifact } from './made-artifacts';
import { PageViewer } from './visuals/page-viewer';

/** How long a sheet takes to slide away. */
const LEAVE_MS = 600;

type Opened = Pick<Artifact, 'id' | 'type'>;

const OpenContext = createContext<(opened: Opened) => void>(() => {
  throw new Error('Documents and pages open within an ArtifactHost.');
});

interface Props {
  /** Null in a chat that has no thread yet. */
  threadId: string | null;
  children: ReactNode;
}

/**
 * Shows the documents and pages that the replies within open. A sheet can't lie in the reply whose card was pressed:
 * when a later step edits the same thing, that card becomes a line, and the sheet would close under whoever uses it.
 */
export function ArtifactHost({ threadId, children }: Props) {
  const [open, setOpen] = useState<Opened | null>(null);
  const shown = useLingeringValue(open, LEAVE_MS);
  const [show] = useState(() => (opened: Opened) => {
    noteMove();
    setOpen(opened);
  });
  const sheet = { visible: open !== null, onClose: () => setOpen(null) };
  return (
    <OpenContext value={show}>
      {children}
      {shown?.type === 'document' && <ShownDocument key={shown.id} id={shown.id} threadId={threadId} {...sheet} />}
      {shown?.type === 'html' && <ShownPage key={shown.id} id={shown.id} threadId={threadId} {...sheet} />}
    </OpenContext>
  );
}

interface SheetProps {
  id: string;
  threadId: string | null;
  visible: boolean;
  onClose: () => void;
}

function ShownDocument({ id, ...sheet }: SheetProps) {
  const document = useDocument(id);
  return document && <DocumentSheet document={document} {...sheet} />;
}

/** A page that reads live data works only in the browser. */
function ShownPage({ id, ...sheet }: SheetProps) {
  const page = useHtmlArtifact(id);
  return page && !readsLiveData(page) && <PageViewer artifact={page} {...sheet} />;
}

/** Opens a document or page that a reply made. */
export const useOpenArtifact = () => useContext(OpenContext);
