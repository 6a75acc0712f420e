import { FileProblem } from '@/foundation/file-kinds/limits';
import type { Shift } from '@/foundation/raised-signs';

import { openZip, type Archive } from './zip';

export const CONTENT = 'content.xml';
/** What stands a part of a line higher or lower, as texts and sheets say it. */
export const shiftAt = (position = ''): Shift | undefined =>
  /^(?:super|[1-9])/.test(position) ? 'sup' : /^(?:sub|-[1-9])/.test(position) ? 'sub' : undefined;

const MANIFEST = 'META-INF/manifest.xml';

/** Opens the package of an OpenDocument file that has content to read. */
export function openDocument(bytes: Uint8Array): Archive {
  const archive = openZip(bytes);
  // With a password the content is there, but nobody can read it.
  if (archive.text(MANIFEST)?.includes('encryption-data')) throw new FileProblem('encrypted');
  if (!archive.entries.some(({ path, size }) => path === CONTENT && size > 0)) {
    throw new FileProblem(archive.has(MANIFEST) ? 'encrypted' : 'damaged', 'Not an OpenDocument file.');
  }
  return archive;
}
