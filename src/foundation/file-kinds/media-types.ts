/*
 * Links media types and extensions in both directions. One table is read once on import into two
 * maps: from a type to the entry of its first extension, and from an extension to its preferred
 * type. A type that the table lacks is judged by the part before its slash.
 */
import { entryOf, type FileEntry } from './table';

const OFFICE = 'application/vnd.openxmlformats-officedocument';
const OPEN = 'application/vnd.oasis.opendocument';

/**
 * Media types with their extensions. A type stands for the kind of its first extension; an extension's own type is the
 * first that names it.
 */
const TYPES: [type: string, extensions: string][] = [
  ['application/pdf', 'pdf'],
  ['application/json', 'json'],
  ['application/x-ndjson', 'ndjson'],
  ['application/zip', 'zip'],
  ['application/x-zip-compressed', 'zip'],
  ['application/x-tar', 'tar'],
  ['application/gzip', 'gz tgz'],
  ['application/vnd.rar', 'rar'],
  ['application/x-7z-compressed', '7z'],
  ['application/epub+zip', 'epub'],
  ['application/rtf', 'rtf'],
  ['text/rtf', 'rtf'],
  ['application/x-ipynb+json', 'ipynb'],
  [`${OFFICE}.wordprocessingml.document`, 'docx'],
  [`${OFFICE}.spreadsheetml.sheet`, 'xlsx'],
  [`${OFFICE}.presentationml.presentation`, 'pptx'],
  [`${OFFICE}.presentationml.slideshow`, 'ppsx'],
  [`${OPEN}.text`, 'odt'],
  [`${OPEN}.spreadsheet`, 'ods'],
  [`${OPEN}.presentation`, 'odp'],
  ['application/vnd.apache.parquet', 'parquet'],
  ['application/msword', 'doc'],
  ['application/vnd.ms-word.document.macroenabled.12', 'docm'],
  ['application/vnd.ms-excel', 'xls'],
  ['application/vnd.ms-excel.sheet.binary.macroenabled.12', 'xlsb'],
  ['application/vnd.ms-excel.sheet.macroenabled.12', 'xlsm'],
  ['application/vnd.ms-powerpoint', 'ppt pot pps'],
  ['application/vnd.ms-powerpoint.presentation.macroenabled.12', 'pptm'],
  ['application/vnd.ms-powerpoint.slideshow.macroenabled.12', 'ppsm'],
  ['application/xml', 'xml'],
  ['application/yaml', 'yaml yml'],
  ['application/x-yaml', 'yaml'],
  ['application/toml', 'toml'],
  ['application/sql', 'sql'],
  ['application/x-sh', 'sh'],
  ['application/javascript', 'js'],
  ['message/rfc822', 'eml'],
  ['text/plain', 'txt conf diff jsonc log patch'],
  ['text/calendar', 'ics'],
  ['text/vcard', 'vcf'],
  ['text/x-vcard', 'vcf'],
  ['text/vtt', 'vtt'],
  ['text/x-diff', 'diff'],
  ['text/x-patch', 'patch'],
  ['text/markdown', 'md mdx'],
  ['text/csv', 'csv'],
  ['text/tab-separated-values', 'tsv'],
  ['text/html', 'html htm'],
  ['image/svg+xml', 'svg'],
  ['image/tiff', 'tiff tif'],
  ['image/heic', 'heic'],
  ['image/heif', 'heif'],
  ['image/jxl', 'jxl'],
  ['image/vnd.adobe.photoshop', 'psd'],
  ['image/gif', 'gif'],
  ['image/jpeg', 'jpg jpeg'],
  ['image/png', 'png'],
  ['image/webp', 'webp'],
  ['audio/ogg', 'ogg'],
  ['video/quicktime', 'mov'],
  ['video/mp4', 'mp4'],
  ['video/x-m4v', 'm4v'],
  ['video/webm', 'webm'],
];

const kinds = new Map<string, FileEntry | undefined>();
const types = new Map<string, string>();
// The order of the rows counts. "zip" stands under two types: both lead to its entry, but the
// extension answers with application/zip, which comes first. Likewise "diff" answers with
// text/plain, while text/x-diff still leads to the entry for "diff".
for (const [type, words] of TYPES) {
  const extensions = words.split(' ');
  // May store undefined when the extension has no entry; the lookup below then goes on to the
  // family as if the type were not listed.
  kinds.set(type, entryOf(extensions[0]!));
  for (const extension of extensions) if (!types.has(extension)) types.set(extension, type);
}

/** The media type of files with an extension, where the app has a use for it. */
export const mediaTypeOf = (extension: string) => types.get(extension);

/**
 * One common extension speaks for each family, so image/x-foo is treated like a PNG.
 */
const FAMILIES = new Map([
  ['image', 'png'],
  ['audio', 'mp3'],
  ['video', 'mp4'],
  ['font', 'ttf'],
  ['text', 'txt'],
]);

/** What is known of a file from its media type alone. */
export function mediaEntryOf(mediaType: string): FileEntry | undefined {
  // Expects lower case without parameters, as describeFile passes it. Without a slash the index is
  // -1, and slicing to that would only drop the last letter: "images" would pass for the family
  // "image". Zero gives an empty family instead.
  const slash = mediaType.indexOf('/');
  // The exact type has to go first: image/heic has a kind of its own, which the image family would
  // hide behind that of PNG.
  return kinds.get(mediaType) ?? entryOf(FAMILIES.get(mediaType.slice(0, Math.max(0, slash))) ?? '');
}
