import { byWord } from '@/foundation/by-word';
import { extensionOf } from '@/foundation/file-extension';
import { formatClock } from '@/foundation/time-words';

/** A file that is or may be attached to a message. */
export interface AttachedFile {
  name: string;
  /** The media type; may be empty. */
  type: string;
}

const MIB = 1024 * 1024;
/** Files that are not videos. */
export const MAX_FILE_BYTES = 20 * MIB;
export const MAX_VIDEO_BYTES = 50 * MIB;

const DOCUMENTS = byWord([
  ['doc', 'application/msword'],
  ['docm', 'application/vnd.ms-word.document.macroenabled.12'],
  ['docx', 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'],
  ['epub', 'application/epub+zip'],
  ['odp', 'application/vnd.oasis.opendocument.presentation'],
  ['ods', 'application/vnd.oasis.opendocument.spreadsheet'],
  ['odt', 'application/vnd.oasis.opendocument.text'],
  ['pdf', 'application/pdf'],
  ['pot pps ppt', 'application/vnd.ms-powerpoint'],
  ['ppsm', 'application/vnd.ms-powerpoint.slideshow.macroenabled.12'],
  ['ppsx', 'application/vnd.openxmlformats-officedocument.presentationml.slideshow'],
  ['pptm', 'application/vnd.ms-powerpoint.presentation.macroenabled.12'],
  ['pptx', 'application/vnd.openxmlformats-officedocument.presentationml.presentation'],
  ['rtf', 'application/rtf'],
  ['xls', 'application/vnd.ms-excel'],
  ['xlsb', 'application/vnd.ms-excel.sheet.binary.macroenabled.12'],
  ['xlsm', 'application/vnd.ms-excel.sheet.macroenabled.12'],
  ['xlsx', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'],
]);

const OTHERS = byWord([
  ['conf diff jsonc log patch txt', 'text/plain'],
  ['csv', 'text/csv'],
  ['htm html', 'text/html'],
  ['md mdx', 'text/markdown'],
  ['tsv', 'text/tab-separated-values'],
  ['svg', 'text/xml'],
  ['xml', 'application/xml'],
  ['yaml yml', 'application/yaml'],
  ['toml', 'application/toml'],
  ['sql', 'application/sql'],
  ['gif', 'image/gif'],
  ['heic', 'image/heic'],
  ['jpeg jpg', 'image/jpeg'],
  ['png', 'image/png'],
  ['webp', 'image/webp'],
  ['mov', 'video/quicktime'],
  ['mp4', 'video/mp4'],
  ['m4v', 'video/x-m4v'],
  ['webm', 'video/webm'],
]);

const DOCUMENT_TYPES: ReadonlySet<string> = new Set([...DOCUMENTS.values(), 'text/rtf']);

const TEXTS: ReadonlySet<string> = new Set(
  (
    'c conf cpp cs css csv dart diff env go h html htm ini java js json jsonc jsx kt kts log lua md mdx patch php py ' +
    'r rb rs scala sh sql srt svelte svg swift toml ts tsx tsv txt vue vtt xml yaml yml'
  ).split(' '),
);

const UNKNOWN = 'application/octet-stream';

/** The media type as this app uses it: what the phone did not tell, the name may. */
export function attachmentType({ name, type }: AttachedFile): string {
  const extension = extensionOf(name);
  const known = type && type !== UNKNOWN ? type : (DOCUMENTS.get(extension) ?? OTHERS.get(extension) ?? UNKNOWN);
  // A drawing is read as the text that it is written in.
  return known === 'image/svg+xml' ? 'text/xml' : known;
}

export const isPicture = (file: AttachedFile) => attachmentType(file).startsWith('image/');

export const isTextAttachment = (file: AttachedFile) =>
  attachmentType(file).startsWith('text/') || TEXTS.has(extensionOf(file.name));

export const isReadableDocument = (file: AttachedFile) =>
  DOCUMENT_TYPES.has(attachmentType(file).toLowerCase()) || DOCUMENTS.has(extensionOf(file.name));

export const isVideoType = (type: string) => type.toLowerCase().startsWith('video/');

/** Why a file can't be attached, in words. `forCode` is for files that go to a code session. */
export function attachmentRejection(file: AttachedFile & { size?: number }, forCode = false): string | undefined {
  const type = attachmentType(file);
  const { size } = file;
  if (isVideoType(type)) {
    if (!size) return 'Couldn’t read this video. Try selecting it from All Photos.';
    return size > MAX_VIDEO_BYTES ? `Videos can be up to ${MAX_VIDEO_BYTES / MIB} MB.` : undefined;
  }
  if (forCode && !isPicture(file)) return 'Choose a picture or video for Korvu Code.';
  if (size !== undefined && size > MAX_FILE_BYTES) return `Files can be up to ${MAX_FILE_BYTES / MIB} MB.`;
  return type.startsWith('audio/') ? 'Audio files can’t be read yet.' : undefined;
}

export type AttachmentKind =
  | 'video'
  | 'pdf'
  | 'document'
  | 'spreadsheet'
  | 'presentation'
  | 'archive'
  | 'code'
  | 'file';

const NAMED: [kind: AttachmentKind, label: string, extensions: string[], inType: RegExp | null][] = [
  ['pdf', 'PDF', ['pdf'], /^application\/pdf$/],
  ['document', 'Document', ['doc', 'docx', 'docm', 'odt', 'rtf', 'epub'], null],
  ['spreadsheet', 'Spreadsheet', ['xls', 'xlsx', 'xlsb', 'xlsm', 'ods'], /spreadsheet/],
  ['presentation', 'Presentation', ['ppt', 'pptx', 'pptm', 'pps', 'ppsx', 'odp'], /presentation/],
  ['archive', 'Archive', ['zip', 'rar', '7z', 'tar', 'gz'], /zip/],
];

/** What a tile says about a file. */
export function describeFile(file: AttachedFile): { kind: AttachmentKind; label: string } {
  const type = attachmentType(file).toLowerCase();
  const extension = extensionOf(file.name);
  if (isVideoType(type)) return { kind: 'video', label: 'Video' };
  for (const [kind, label, extensions, inType] of NAMED) {
    if (extensions.includes(extension) || inType?.test(type)) return { kind, label };
  }
  if (isTextAttachment(file)) return { kind: 'code', label: extension.toUpperCase() || 'Text' };
  return { kind: 'file', label: extension.toUpperCase() || 'File' };
}

export function formatSize(bytes: number): string {
  if (bytes < 1024) return `${bytes} B`;
  return bytes < MIB ? `${Math.round(bytes / 1024)} KB` : `${(bytes / MIB).toFixed(1)} MB`;
}

export function formatDuration(ms: number | undefined): string {
  if (!ms || ms < 0) return '';
  return formatClock(Math.ceil(ms / 1000));
}
