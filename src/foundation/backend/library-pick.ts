/** Something of the person's library that goes with a message. */
export type LibraryPick = LibraryFilePick | LibraryWordsPick;

export interface LibraryFilePick {
  kind: 'file';
  fileId: string;
  /** Where the bytes are. */
  bytes: { storageId: string } | { url: string };
  name: string;
  type: string;
  size: number;
  /** Of a picture, in pixels; both or neither. */
  width?: number;
  height?: number;
  /** The file's address, where the bytes are known by their storage id. */
  originalUrl?: string;
  /** The library's small copy of a picture. */
  preview?: string;
}

/** A document that the assistant wrote, or a page. It is attached as its words. */
export interface LibraryWordsPick {
  kind: 'document' | 'page';
  itemId: string;
  /** The document's format, or what runs the page. */
  variant: string;
  name: string;
  type: string;
}
