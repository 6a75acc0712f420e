import type { ReactNode } from 'react';

import type { SheetMenu } from '@/controls/sheet/native-sheet';
import type { DocumentArtifact } from '@/message/artifacts';

/** An earlier version that is on view. */
interface Reading {
  id: string;
  content: string;
  foot: ReactNode;
}

/** What every kind of document is shown with. */
export interface DocumentProps {
  document: DocumentArtifact;
  title: string;
  detail: string;
  menu?: SheetMenu;
  /** Null while the latest version is on view. */
  reading: Reading | null;
  /** The person has written something. */
  onWrite: () => void;
  onClose: () => void;
}

export const pageIdOf = (documentId: string, reading: Reading | null) =>
  `document:${documentId}${reading ? `:${reading.id}` : ''}`;
