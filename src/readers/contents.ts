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
}

export interface ArchiveMember {
  path: string;
  /** Unpacked, in bytes. */
  size: number;
  directory: boolean;
}
