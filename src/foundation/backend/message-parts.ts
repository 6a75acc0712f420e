/** What goes with a message beside its words, in the backend's own form. */

export interface SentAttachment {
  id: string;
  name: string;
  /** In bytes. */
  size: number;
  type: string;
  /** Where the bytes are. Pieces of the library that are only words have neither. */
  storageId?: string;
  url?: string;
  /** Of a picture, in whole pixels. */
  width?: number;
  height?: number;
  /** What a file that can be read says, or why it could not be read. */
  text?: string;
  skippedReason?: string;
}

/** What the person answers to one question of a reply. */
export interface Answer {
  id: string;
  selected?: string[];
  text?: string;
  /** The names of the files. */
  attachments?: string[];
  skipped?: boolean;
}
