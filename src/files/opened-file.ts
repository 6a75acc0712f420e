import { useState } from 'react';

import { useWhenShut } from '@/app-state/closing-with-lock';
import { noteMove } from '@/app-state/place';
import type { ViewerRequest } from '@/media/picture-viewer';

import type { ViewerFile } from './file-viewer';

/** What a row of the files screen opens. */
export type OpenedFile =
  | { kind: 'document' | 'page' | 'visual'; id: string }
  | { kind: 'pictures'; request: ViewerRequest }
  | { kind: 'file'; file: ViewerFile };

/** Holds what is open of a thread, until that is locked. The same file opened again has another key, so that it is drawn afresh. */
export function useOpenedFile(threadId: string | undefined) {
  const [opened, setOpened] = useState<{ file: OpenedFile; key: number } | null>(null);
  const [{ open, closeOpened }] = useState(() => ({
    open(file: OpenedFile) {
      noteMove();
      setOpened((last) => ({ file, key: (last?.key ?? 0) + 1 }));
    },
    closeOpened: () => setOpened(null),
  }));
  useWhenShut((shut) => shut === threadId && closeOpened());
  return { opened, open, closeOpened };
}
