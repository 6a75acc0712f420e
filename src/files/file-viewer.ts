import { createStore } from '@/foundation/store';

import type { OpenableFile } from './open-file';

export interface ViewerFile extends OpenableFile {
  /** The line to show. */
  line?: number;
}

/** A file on one of the person's computers, which has yet to be fetched. */
export interface FileToLoad {
  path: string;
  name: string;
  load: () => Promise<ViewerFile>;
}

/** What the app's one file sheet shows. */
export const fileViewer = createStore<ViewerFile | FileToLoad | null>(null);
