import { useEffect, useState } from 'react';

import { useStore } from '@/foundation/store';

import { FileSheet } from './file-sheet';
import { closeFile, fileViewer, useDrawsFiles } from './file-viewer';

/**
 * Draws the app's file sheet, which still shows its file while it slides away. The home screen mounts one, and so does
 * each screen over it that leads to files.
 */
export function FileViewerHost() {
  // Else the file would turn up again on the screen below.
  useEffect(() => closeFile, []);
  const isAsked = useDrawsFiles();
  const shown = useStore(fileViewer);
  const file = isAsked ? shown : null;
  const [last, setLast] = useState(file);
  if (file && file !== last) setLast(file);
  if (!last) return null;
  return <FileSheet key={'path' in last ? last.path : last.url} file={last} visible={file !== null} onClose={closeFile} />;
}
