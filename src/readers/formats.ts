import { decodeTextFile } from '@/foundation/codecs';
import { FileProblem } from '@/foundation/file-kinds/limits';
import type { FileFormat } from '@/foundation/file-kinds/table';

import type { ArchiveContent, DiffContent, PageContent, SheetsContent } from './contents';

export type FileContent = PageContent | SheetsContent | ArchiveContent | DiffContent;

/** Reads a file's bytes, or refuses it with a `FileProblem`. */
export type FormatReader = (bytes: Uint8Array, name: string) => FileContent | Promise<FileContent>;

const ofText =
  (read: (text: string) => FileContent | Promise<FileContent>): FormatReader =>
  (bytes) =>
    read(decodeTextFile(bytes));

/** Which reader opens which files. Each is fetched with the first file that needs it. */
const READERS: { [F in FileFormat]?: () => Promise<FormatReader> } = {
  diff: async () => ofText((await import('./unified-diff')).readDiff),
};

const PACKAGES: ReadonlySet<FileFormat> = new Set(['docx', 'xlsx', 'pptx']);

/** How password-protected and old office files begin, whatever they are called. */
const isCompoundFile = ([first, second, third, fourth]: Uint8Array) =>
  first === 0xd0 && second === 0xcf && third === 0x11 && fourth === 0xe0;

/** Gives nothing for a format that no reader knows. */
export async function readFile(format: FileFormat, bytes: Uint8Array, name = ''): Promise<FileContent | undefined> {
  if (bytes.length === 0) throw new FileProblem('empty');
  if (PACKAGES.has(format) && isCompoundFile(bytes)) {
    throw new FileProblem('encrypted', "It's password-protected, or in an older format.");
  }
  const read = await READERS[format]?.();
  return read?.(bytes, name);
}
