/*
 * Finds the file entry for a media type. The exact type is looked up first and leads to an
 * extension's entry; failing that, the family before the slash gives a general one.
 */
import { entryOf, type FileEntry } from './entries';

/** The extension whose entry a media type shares. */
const EXTENSIONS = new Map([
  ['application/pdf', 'pdf'],
  ['application/json', 'json'],
  ['application/x-ndjson', 'ndjson'],
  ['application/zip', 'zip'],
  ['application/x-zip-compressed', 'zip'],
  ['application/x-tar', 'tar'],
  ['application/gzip', 'gz'],
  ['application/epub+zip', 'epub'],
  ['application/rtf', 'rtf'],
  ['application/x-ipynb+json', 'ipynb'],
  ['application/vnd.openxmlformats-officedocument.wordprocessingml.document', 'docx'],
  ['application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', 'xlsx'],
  ['application/vnd.openxmlformats-officedocument.presentationml.presentation', 'pptx'],
  ['application/vnd.oasis.opendocument.text', 'odt'],
  ['application/vnd.oasis.opendocument.spreadsheet', 'ods'],
  ['application/vnd.oasis.opendocument.presentation', 'odp'],
  ['application/vnd.apache.parquet', 'parquet'],
  ['application/msword', 'doc'],
  ['application/vnd.ms-excel', 'xls'],
  ['application/vnd.ms-powerpoint', 'ppt'],
  ['application/xml', 'xml'],
  ['application/x-yaml', 'yaml'],
  ['application/toml', 'toml'],
  ['application/sql', 'sql'],
  ['application/x-sh', 'sh'],
  ['application/javascript', 'js'],
  ['message/rfc822', 'eml'],
  ['text/calendar', 'ics'],
  ['text/vcard', 'vcf'],
  ['text/x-vcard', 'vcf'],
  ['text/vtt', 'vtt'],
  ['text/x-diff', 'diff'],
  ['text/x-patch', 'patch'],
  ['text/markdown', 'md'],
  ['text/csv', 'csv'],
  ['text/tab-separated-values', 'tsv'],
  ['text/html', 'html'],
  ['image/svg+xml', 'svg'],
  ['image/tiff', 'tiff'],
  ['image/heic', 'heic'],
  ['image/heif', 'heif'],
  ['image/jxl', 'jxl'],
  ['image/vnd.adobe.photoshop', 'psd'],
]);

/**
 * Stand for types that have no extension above: `image/webp` gets the entry of `png`. There is no
 * `application` family, so an unlisted type of that kind has no entry.
 */
const FAMILIES = new Map<string, FileEntry | undefined>([
  ['image', entryOf('png')],
  ['audio', entryOf('mp3')],
  ['video', entryOf('mp4')],
  ['font', entryOf('ttf')],
  ['text', { kind: 'code', glyph: 'code', language: 'text' }],
]);

/**
 * The type is compared as it is written. With a parameter, as in `text/csv; charset=utf-8`, it
 * misses the exact table and gets the entry of the `text` family.
 */
export function mediaEntryOf(mediaType: string): FileEntry | undefined {
  const extension = EXTENSIONS.get(mediaType);
  // A listed type ends here and never falls through to its family.
  if (extension !== undefined) return entryOf(extension);
  const slash = mediaType.indexOf('/');
  // Without the check, the -1 for a missing slash would make `slice` drop the last letter, and
  // `images` would pass for `image`.
  return slash < 0 ? undefined : FAMILIES.get(mediaType.slice(0, slash));
}
