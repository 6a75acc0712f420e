import { fileKind, type FileDescriptor } from '@/foundation/file-kinds/describe-file';
import { openLink } from '@/foundation/open-link';

import { showFile, type ViewerFile } from './file-viewer';

/** Sound and films go to the players that the phone has for them. */
export function opensInSheet(file: FileDescriptor): boolean {
  const kind = fileKind(file);
  return kind !== 'audio' && kind !== 'video';
}

export function openFile(file: ViewerFile): void {
  if (!opensInSheet(file) || !showFile(file)) openLink(file.url);
}
