import { createContext, useContext, useState, type ReactNode } from 'react';

import { useLingeringValue } from '@/controls/use-lingering';

import { useDocument } from '../made-artifacts';
import { DocumentSheet } from './document-sheet';

/** How long a sheet takes to slide away. */
const LEAVE_MS = 600;

const OpenContext = createContext<(documentId: string) => void>(() => {
  throw new Error('Documents open within a DocumentHost.');
});

/**
 * Shows the documents that the replies within open. A sheet can't lie in the reply whose card was pressed: when a later
 * step edits the document, that card becomes a line, and the sheet would close under whoever writes in it.
 */
export function DocumentHost({ children }: { children: ReactNode }) {
  const [openId, setOpenId] = useState<string | null>(null);
  const shownId = useLingeringValue(openId, LEAVE_MS);
  return (
    <OpenContext value={setOpenId}>
      {children}
      {shownId !== null && <Shown key={shownId} id={shownId} visible={openId !== null} onClose={() => setOpenId(null)} />}
    </OpenContext>
  );
}

function Shown({ id, ...sheet }: { id: string; visible: boolean; onClose: () => void }) {
  const document = useDocument(id);
  return document && <DocumentSheet document={document} {...sheet} />;
}

/** Opens a document by its id. */
export const useOpenDocument = () => useContext(OpenContext);
