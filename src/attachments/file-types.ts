import { describeFile, fileKind, isPlainText } from '@/foundation/file-kinds/describe-file';
import { mediaTypeOf } from '@/foundation/file-kinds/media-types';
import { extensionOf } from '@/foundation/file-kinds/paths';
import type { FileGlyph } from '@/foundation/file-kinds/table';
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

/** Documents that the backend reads. */
const DOCUMENTS: ReadonlySet<string> = new Set(
  'doc docm docx epub odp ods odt pdf pot pps ppsm ppsx ppt pptm pptx rtf xls xlsb xlsm xlsx'.split(' '),
);

/** Other files whose names are trusted to tell their media types. */
const TOLD_BY_NAME: ReadonlySet<string> = new Set(
  (
    'conf diff jsonc log patch txt csv htm html md mdx tsv svg xml yaml yml toml sql gif heic jpeg jpg png webp mov ' +
    'mp4 m4v webm'
  ).split(' '),
);

const DOCUMENT_TYPES: ReadonlySet<string | undefined> = new Set([...[...DOCUMENTS].map(mediaTypeOf), 'text/rtf']);

const UNKNOWN = 'application/octet-stream';
const FILMS_NAMED_TS = new Set(['video/mp2t', 'video/mp2ts']);

/** The media type as this app uses it: what the phone did not tell, the name may. */
export function attachmentType({ name, type }: AttachedFile): string {
  const extension = extensionOf(name);
  const told = DOCUMENTS.has(extension) || TOLD_BY_NAME.has(extension) ? mediaTypeOf(extension) : undefined;
  const known = type && type !== UNKNOWN ? type : (told ?? UNKNOWN);
  // Phones take TypeScript for the film format that has its extension.
  if (extension === 'ts' && FILMS_NAMED_TS.has(known.toLowerCase())) return 'text/plain';
  // A drawing is read as the text that it is written in.
  return known === 'image/svg+xml' ? 'text/xml' : known;
}

export const isPicture = (file: AttachedFile) => attachmentType(file).startsWith('image/');

export function isTextAttachment(file: AttachedFile): boolean {
  const type = attachmentType(file);
  // Some films are called as scripts are.
  if (/^(?:image|audio|video)\//i.test(type)) return false;
  return isPlainText({ name: file.name, type }) || (type.startsWith('text/') && fileKind(file) === null);
}

export const isReadableDocument = (file: AttachedFile) =>
  DOCUMENT_TYPES.has(attachmentType(file).toLowerCase()) || DOCUMENTS.has(extensionOf(file.name));

/** The phone reads the file, as the backend can't. */
export const isReadHere = (file: AttachedFile) =>
  fileKind(file) === 'parsed' && !isTextAttachment(file) && !isReadableDocument(file);

export const isVideoType = (type: string) => type.toLowerCase().startsWith('video/');

export const NOT_FOR_CODE = 'Choose a picture or video for Korvu Code.';

/** Why a file can't be attached, in words. `forCode` is for files that go to a code session. */
export function attachmentRejection(file: AttachedFile & { size?: number }, forCode = false): string | undefined {
  const type = attachmentType(file);
  const { size } = file;
  if (isVideoType(type)) {
    if (!size) return 'Couldn’t read this video. Try selecting it from All Photos.';
    return size > MAX_VIDEO_BYTES ? `Videos can be up to ${MAX_VIDEO_BYTES / MIB} MB.` : undefined;
  }
  if (forCode && !isPicture(file)) return NOT_FOR_CODE;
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

const TILES: Partial<Record<FileGlyph, { kind: AttachmentKind; label: string }>> = {
  document: { kind: 'document', label: 'Document' },
  book: { kind: 'document', label: 'Document' },
  sheet: { kind: 'spreadsheet', label: 'Spreadsheet' },
  slides: { kind: 'presentation', label: 'Presentation' },
  archive: { kind: 'archive', label: 'Archive' },
};

/** What a tile says about a file. */
export function describeAttachment(file: AttachedFile): { kind: AttachmentKind; label: string } {
  const type = attachmentType(file);
  if (isVideoType(type)) return { kind: 'video', label: 'Video' };
  const { kind, glyph } = describeFile({ name: file.name, type });
  if (kind === 'pdf') return { kind: 'pdf', label: 'PDF' };
  const tile = TILES[glyph];
  if (tile) return tile;
  const extension = extensionOf(file.name).toUpperCase();
  return isTextAttachment(file)
    ? { kind: 'code', label: extension || 'Text' }
    : { kind: 'file', label: extension || 'File' };
}

export function formatDuration(ms: number | undefined): string {
  if (!ms || ms < 0) return '';
  return formatClock(Math.ceil(ms / 1000));
}
