import { useEffect } from 'react';

import { closeFile } from '@/files/file-viewer';
import { closeImages } from '@/media/picture-viewer';

/** What was opened out of a thread lies over its page, so it would still be there to read once the lock has shut. */
export function useClosingWithLock(isShut: boolean): void {
  useEffect(() => {
    if (!isShut) return;
    closeImages();
    closeFile();
  }, [isShut]);
}
