import { mediaEntryOf } from './media-types';
import { extensionOf, nameOf } from './paths';
import { specialEntryOf } from './special-names';
import { entryOf, languageOf, type FileEntry, type FileFormat, type FileGlyph, type FileKind } from './table';

export interface FileDescriptor {
  /** May have folders before it. */
  name: string;
  /** The media type, with or without parameters; empty when unknown. */
  type: string;
}

export interface FileDescription {
  /** The reader that shows the file; null when the phone has none. */
  kind: FileKind | null;
  glyph: FileGlyph;
  label: string;
  format?: FileFormat;
  language?: string;
}

const withoutParameters = (type: string) => type.replace(/;.*/s, '').trim().toLowerCase();

/** Media types tell sound and moving pictures apart where one extension serves both, as in ".webm". */
function heard(entry: FileEntry, mediaType: string): FileEntry {
  const swaps =
    (entry.kind === 'video' && mediaType.startsWith('audio/')) ||
    (entry.kind === 'audio' && mediaType.startsWith('video/'));
  return (swaps && mediaEntryOf(mediaType)) || entry;
}

const isText = (kind: FileKind | null) => kind === 'code' || kind === 'json' || kind === 'html' || kind === 'svg';

export function describeFile({ name, type }: FileDescriptor): FileDescription {
  const extension = extensionOf(name);
  const mediaType = withoutParameters(type);
  const named = specialEntryOf(nameOf(name).trim().toLowerCase()) ?? entryOf(extension);
  const entry = named ? heard(named, mediaType) : mediaEntryOf(mediaType);
  if (!entry) return { kind: null, glyph: 'file', label: extension.toUpperCase() || 'File' };

  const { kind, glyph, format } = entry;
  const language = entry.language ?? (isText(kind) ? languageOf(extension) : '');
  return {
    kind,
    glyph,
    label: entry.label ?? (extension.toUpperCase() || 'Text'),
    ...(format && { format }),
    ...(language && { language }),
  };
}

export const fileKind = (file: FileDescriptor) => describeFile(file).kind;

const TEXT_KINDS = new Set<FileKind>(['markdown', 'table', 'code', 'json', 'html', 'svg']);
const TEXT_FORMATS = new Set<FileFormat>(['diff', 'notebook', 'subtitles', 'calendar', 'contacts', 'mail', 'rtf']);

const PLAIN_FORMATS = new Set<FileFormat>(['diff', 'subtitles', 'calendar', 'contacts']);

/** Whoever reads the file as it is written understands it. */
export function isPlainText(file: FileDescriptor): boolean {
  const { kind, format } = describeFile(file);
  return kind !== null && (TEXT_KINDS.has(kind) || (format !== undefined && PLAIN_FORMATS.has(format)));
}

/** Names that no table holds are tried as text. For those who have to choose a way to load a file by its name alone. */
export function readsAsText(name: string): boolean {
  const { kind, glyph, format } = describeFile({ name, type: '' });
  if (kind === null) return glyph === 'file';
  return kind === 'parsed' ? format !== undefined && TEXT_FORMATS.has(format) : TEXT_KINDS.has(kind);
}
