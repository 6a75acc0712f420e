/** A picture out of a document. */
export interface PagePicture {
  /** The media type. */
  type: string;
  bytes: Uint8Array;
}

/** What the readers of documents, decks, mails and the like give. */
export interface PageContent {
  view: 'page';
  /** Placeholders stand where the pictures do. */
  markdown: string;
  pictures: PagePicture[];
  /** Blocks were left out, as there were too many words. */
  clipped: boolean;
}

export interface Sheet {
  name: string;
  /** Cell texts. The first row is the header. */
  rows: string[][];
  /** Rows or columns were left out. */
  more: boolean;
}

export interface SheetsContent {
  view: 'sheets';
  sheets: Sheet[];
  /** Whole sheets were left out. */
  clipped?: boolean;
}

export interface ArchiveMember {
  path: string;
  /** Unpacked, in bytes. */
  size: number;
  directory: boolean;
  /** In milliseconds since 1970. */
  modified?: number;
  /** It can't be read without a password. */
  locked?: boolean;
}

export interface ArchiveContent {
  view: 'archive';
  members: ArchiveMember[];
  /** How many there are, as far as it is known; more than those listed when the listing was cut. */
  total: number;
}

export interface HunkLine {
  kind: 'added' | 'removed' | 'context';
  text: string;
  /** Its number in the old file. */
  before?: number;
  /** Its number in the new file. */
  after?: number;
}

export interface DiffHunk {
  /** Often the name of the function around it. */
  heading: string;
  lines: HunkLine[];
}

export interface DiffFile {
  /** Its path after the change. */
  name: string;
  state: 'changed' | 'added' | 'deleted' | 'renamed';
  /** As it was written, perhaps in quotes and with escapes. */
  renamedFrom?: string;
  binary: boolean;
  /** Of all its lines, also those that were left out. */
  added: number;
  removed: number;
  hunks: DiffHunk[];
}

export interface DiffContent {
  view: 'diff';
  files: DiffFile[];
  /** Lines were left out. */
  clipped: boolean;
}

export interface PixelContent {
  view: 'pixels';
  width: number;
  height: number;
  /** Red, green, blue and opacity of each pixel, row by row from the top. */
  rgba: Uint8Array;
}
