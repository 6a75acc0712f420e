import { closesWithLock } from '@/app-state/closing-with-lock';
import { createDoor } from '@/app-state/door';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';
import type { ReadableFile } from '@/readers/preview';

export type ViewerFile = ReadableFile;

/** A file on one of the person's computers, which has yet to be fetched. */
interface FileToLoad {
  path: string;
  name: string;
  load: () => Promise<ViewerFile>;
}

export type FileRequest = ViewerFile | FileToLoad;

/** What the app's one file sheet shows. */
export const fileViewer = createStore<FileRequest | null>(null);

const door = createDoor<FileRequest>(fileViewer.set);

/** Makes the calling component the one that draws `fileViewer`. */
export const useDrawsFiles = () => door.useHost();

/** Shows a file in the file sheet. False when there is none here. */
export const showFile = (file: FileRequest): boolean => door.open(file);

export const closeFile = () => fileViewer.set(null);

forgetOnSignOut('file in view', closeFile);
closesWithLock(closeFile);
