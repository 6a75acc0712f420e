import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

import type { Page } from './page';
import type { Archive } from './zip';

/** The Markdown for a picture that lies in the archive. One that can't be read or shown is left out. */
export function memberPicture(page: Page, archive: Archive, path: string, alt = ''): string {
  if (!page.takesPicture(path)) return '';
  try {
    return page.picture(archive.bytes(path, LIMITS.pictureBytes), path, alt);
  } catch (failure) {
    if (failure instanceof FileProblem) return '';
    throw failure;
  }
}
