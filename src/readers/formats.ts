import { binaryString, decodeTextFile } from '@/foundation/codecs';
import { FileProblem } from '@/foundation/file-kinds/limits';
import type { FileFormat } from '@/foundation/file-kinds/table';

import type { ArchiveContent, DiffContent, PageContent, PixelContent, SheetsContent } from './contents';

export type FileContent = PageContent | SheetsContent | ArchiveContent | DiffContent | PixelContent;

/** Reads a file's bytes, or refuses it with a `FileProblem`. */
export type FormatReader = (bytes: Uint8Array, name: string) => FileContent | Promise<FileContent>;

const ofText =
  (read: (text: string) => FileContent | Promise<FileContent>): FormatReader =>
  (bytes) =>
    read(decodeTextFile(bytes));

/** Which reader opens which files. Each is fetched with the first file that needs it. */
const READERS: { [F in FileFormat]?: () => Promise<FormatReader> } = {
  docx: async () => (await import('./docx')).readDocx,
  xlsx: async () => (await import('./xlsx')).readXlsx,
  pptx: async () => (await import('./pptx')).readPptx,
  odt: async () => (await import('./odt')).readOdt,
  ods: async () => (await import('./ods')).readOds,
  odp: async () => (await import('./odp')).readOdp,
  parquet: async () => (await import('./parquet')).readParquet,
  zip: async () => (await import('./archives')).readZip,
  tar: async () => (await import('./archives')).readTarFile,
  tgz: async () => (await import('./archives')).readTgz,
  gz: async () => (await import('./archives')).readGzip,
  diff: async () => ofText((await import('./unified-diff')).readDiff),
  mail: async () => (await import('./mail')).readMail,
  rtf: async () => {
    const { readRtf } = await import('./rtf');
    return (bytes) => readRtf(binaryString(bytes));
  },
  calendar: async () => ofText((await import('./calendar')).readCalendar),
  contacts: async () => ofText((await import('./contacts')).readContacts),
  subtitles: async () => ofText((await import('./subtitles')).readSubtitles),
  notebook: async () => ofText((await import('./notebook')).readNotebook),
  book: async () => (await import('./book')).readBook,
  psd: async () => (await import('./psd')).readPsd,
};

const PACKAGES: ReadonlySet<FileFormat> = new Set(['docx', 'xlsx', 'pptx']);

/** The part in which the words of a password-protected file lie, as its name is written there. */
const PROTECTED = [...'EncryptedPackage'].join('\0');

/** How password-protected and old office files begin, whatever they are called. */
const isCompoundFile = ([first, second, third, fourth]: Uint8Array) =>
  first === 0xd0 && second === 0xcf && third === 0x11 && fourth === 0xe0;

/** Gives nothing for a format that no reader knows. */
export async function readFile(format: FileFormat, bytes: Uint8Array, name = ''): Promise<FileContent | undefined> {
  if (bytes.length === 0) throw new FileProblem('empty');
  if (PACKAGES.has(format) && isCompoundFile(bytes)) {
    if (binaryString(bytes).includes(PROTECTED)) throw new FileProblem('encrypted');
    throw new FileProblem('unsupported', "It's in an older format.");
  }
  const read = await READERS[format]?.();
  return read?.(bytes, name);
}
