import { useState } from 'react';

import { useStore } from '@/foundation/store';

import { FileSheet } from './file-sheet';
import { closeFile, fileViewer, useDrawsFiles } from './file-viewer';

/** Draws the app's file sheet, which still shows its file while it slides away. Mounted once. */
export function FileViewerHost() {
  useDrawsFiles();
  const file = useStore(fileViewer);
  const [last, setLast] = useState(file);
  if (file && file !== last) setLast(file);
  if (!last) return null;
  return <FileSheet key={'path' in last ? last.path : last.url} file={last} visible={file !== null} onClose={closeFile} />;
}
