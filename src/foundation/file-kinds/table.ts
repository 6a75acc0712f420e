/*
 * Maps a file extension to how the file is shown: by which reader, with which glyph and label, and
 * highlighted as what. The rows are indexed once when the module loads, and lookups then only read
 * that index. An entry leaves out its label or language where the extension itself can supply it;
 * languageOf covers the extensions that are highlighted under another name.
 */
import { byWord } from '../by-word';

/**
 * 'picture' and 'image' are separate kinds: png, jpg and webp go to 'image', while psd, tiff, heic
 * and jxl go to 'picture'. 'parsed' spans many formats, so its entries also carry a `format`.
 */
export type FileKind =
  | 'pdf'
  | 'parsed'
  | 'markdown'
  | 'table'
  | 'json'
  | 'html'
  | 'svg'
  | 'picture'
  | 'image'
  | 'font'
  | 'audio'
  | 'video'
  | 'code';

/**
 * Chosen apart from the kind: gltf is of kind 'json' but has the 'model' glyph.
 */
export type FileGlyph =
  | 'file'
  | 'text'
  | 'document'
  | 'sheet'
  | 'slides'
  | 'code'
  | 'image'
  | 'audio'
  | 'video'
  | 'archive'
  | 'notebook'
  | 'mail'
  | 'calendar'
  | 'contact'
  | 'book'
  | 'font'
  | 'model';

/**
 * One format can stand for several extensions: docm and dotx are 'docx', and jar, apk and cbz are
 * 'zip'.
 */
export type FileFormat =
  | 'docx'
  | 'odt'
  | 'rtf'
  | 'xlsx'
  | 'ods'
  | 'parquet'
  | 'pptx'
  | 'odp'
  | 'notebook'
  | 'mail'
  | 'calendar'
  | 'contacts'
  | 'subtitles'
  | 'diff'
  | 'book'
  | 'zip'
  | 'tar'
  | 'tgz'
  | 'gz'
  | 'psd';

export interface FileEntry {
  /** The reader that shows the file; null when the phone has none. */
  kind: FileKind | null;
  glyph: FileGlyph;
  /** The upper-cased extension when absent. */
  label?: string;
  /**
   * Set on every 'parsed' entry, and on psd, which shares the kind 'picture' with tiff and heic
   * and is told apart by it.
   */
  format?: FileFormat;
  /** What the text is highlighted as. Kinds that are text themselves go by the extension when it is absent. */
  language?: string;
}

/**
 * Some formats pass a language, such as "json" for ipynb and "text" for eml. For others, such as
 * docx and zip, it stays undefined.
 */
const parsed = (format: FileFormat, glyph: FileGlyph, label: string, language?: string): FileEntry => ({
  kind: 'parsed',
  format,
  glyph,
  label,
  language,
});

/**
 * For files that are known but have no reader: doc still gets the glyph and label of a document,
 * though its kind is null.
 */
const unread = (glyph: FileGlyph, label: string): FileEntry => ({ kind: null, glyph, label });

/**
 * Has neither label nor language, so both follow from the extension: "rs" is labelled RS and
 * highlighted as "rs".
 */
const CODE: FileEntry = { kind: 'code', glyph: 'code' };

/**
 * Extensions share a row only if they agree in everything, language included. So "htm" stands
 * apart from "html": without its own language it would be highlighted as "htm". "ndjson" names
 * "jsonl" for the same reason.
 */
const ENTRIES: [extensions: string, entry: FileEntry][] = [
  ['pdf', { kind: 'pdf', glyph: 'text', label: 'PDF' }],
  ['docx docm dotx', parsed('docx', 'document', 'Document')],
  ['odt', parsed('odt', 'document', 'Document')],
  ['rtf', parsed('rtf', 'document', 'Document')],
  ['doc pages', unread('document', 'Document')],
  ['xlsx xlsm xltx', parsed('xlsx', 'sheet', 'Spreadsheet')],
  ['ods', parsed('ods', 'sheet', 'Spreadsheet')],
  ['parquet', parsed('parquet', 'sheet', 'Parquet')],
  ['xls xlsb numbers', unread('sheet', 'Spreadsheet')],
  ['pptx pptm ppsx potx', parsed('pptx', 'slides', 'Presentation')],
  ['odp', parsed('odp', 'slides', 'Presentation')],
  ['ppt pot pps ppsm key', unread('slides', 'Presentation')],
  ['ipynb', parsed('notebook', 'notebook', 'Notebook', 'json')],
  ['eml', parsed('mail', 'mail', 'Email', 'text')],
  ['ics ical', parsed('calendar', 'calendar', 'Calendar', 'text')],
  ['vcf vcard', parsed('contacts', 'contact', 'Contacts', 'text')],
  ['srt vtt', parsed('subtitles', 'text', 'Subtitles', 'text')],
  ['diff', parsed('diff', 'code', 'Diff', 'diff')],
  ['patch', parsed('diff', 'code', 'Patch', 'diff')],
  ['epub', parsed('book', 'book', 'Book')],
  ['zip jar whl apk ipa xpi vsix nupkg cbz', parsed('zip', 'archive', 'Archive')],
  ['tar', parsed('tar', 'archive', 'Archive')],
  ['tgz', parsed('tgz', 'archive', 'Archive')],
  ['gz', parsed('gz', 'archive', 'Archive')],
  ['rar 7z bz2 xz zst', unread('archive', 'Archive')],
  ['md markdown', { kind: 'markdown', glyph: 'code' }],
  ['csv tsv', { kind: 'table', glyph: 'code' }],
  ['json jsonl', { kind: 'json', glyph: 'code' }],
  ['ndjson', { kind: 'json', glyph: 'code', language: 'jsonl' }],
  ['geojson webmanifest', { kind: 'json', glyph: 'code', language: 'json' }],
  ['html', { kind: 'html', glyph: 'code' }],
  ['htm', { kind: 'html', glyph: 'code', language: 'html' }],
  ['svg', { kind: 'svg', glyph: 'image' }],
  ['psd', { kind: 'picture', format: 'psd', glyph: 'image', label: 'Image' }],
  ['tif tiff heic heif jxl', { kind: 'picture', glyph: 'image', label: 'Image' }],
  ['ttf otf woff woff2', { kind: 'font', glyph: 'font', label: 'Font' }],
  ['glb stl', unread('model', '3D model')],
  ['gltf', { kind: 'json', glyph: 'model', label: '3D model', language: 'json' }],
  ['obj', { kind: 'code', glyph: 'model', label: '3D model', language: 'text' }],
  ['png jpg jpeg jfif gif webp avif bmp ico apng', { kind: 'image', glyph: 'image', label: 'Image' }],
  [
    'mp3 wav m4a aac flac ogg oga opus weba aiff aif wma amr mid midi caf',
    { kind: 'audio', glyph: 'audio', label: 'Audio' },
  ],
  ['mp4 m4v mov webm mkv avi wmv flv ogv mpg mpeg 3gp m2ts', { kind: 'video', glyph: 'video', label: 'Video' }],
  ['txt text', { kind: 'code', glyph: 'code', language: 'text' }],
  [
    `log js mjs cjs jsx ts mts cts tsx py pyi rb go rs java c h cpp cc cxx hpp hh hxx cs css scss sass less sh
    bash zsh fish bat cmd ps1 psm1 psd1 sql toml yaml yml xml xsd xsl xslt xhtml plist rss atom ini cfg conf cnf
    properties env lua pl pm php swift kt kts scala sc sbt dart r jl m mm ex exs erl hrl hs clj cljs cljc edn lisp el
    scm rkt ml mli fs fsx fsi zig nim sol tf tfvars hcl proto graphql gql prisma vue svelte astro tex latex bib rst
    adoc asciidoc typ cmake mk gradle groovy nix d pas asm s wat glsl vert frag wgsl hlsl awk tcl vim gd jsonc json5
    po reg http twig liquid hbs mustache pug haml erb cshtml razor jinja j2 kdl mdx lock gitignore dockerignore
    editorconfig npmrc gemspec rake mod sum nfo`,
    CODE,
  ],
];

const byExtension = byWord(ENTRIES);

/**
 * Expects the extension in lower case and without its dot, as extensionOf gives it. An unknown one
 * gives undefined, unlike a known one without a reader, whose entry has a null kind.
 */
export const entryOf = (extension: string) => byExtension.get(extension);

/** Extensions that are highlighted under another name than their own. */
const LANGUAGES = byWord([
  ['lock nfo mod sum gitignore dockerignore', 'text'],
  ['cfg conf cnf editorconfig npmrc', 'ini'],
  ['env', 'dotenv'],
  ['plist xhtml rss atom', 'xml'],
  ['pyi', 'python'],
  ['gemspec rake', 'ruby'],
]);

/**
 * An extension without a row is returned as it is, so there is always a name: "pyi" gives
 * "python", "go" gives "go".
 */
export const languageOf = (extension: string) => LANGUAGES.get(extension) ?? extension;
