/** A thing that the person keeps in the library, as the backend lists it. */
export type LibraryItem = FileItem | DocumentItem | PageItem;

interface Listed {
  /** Unique among the things of its kind. */
  id: string;
  name: string;
  /** In milliseconds. */
  createdAt: number;
  updatedAt: number;
  favorite: boolean;
  folderId: string | null;
  /** The thread that it came from. */
  threadId: string | null;
}

/** What the person has uploaded. */
export interface FileItem extends Listed {
  kind: 'file';
  /** The media type. */
  type: string;
  /** In bytes. */
  size: number;
  /** Of the bytes. */
  url: string | null;
  storageId?: string | null;
  /** A small copy of a picture. */
  thumbUrl?: string | null;
  /** None could be made. */
  thumbFailed?: boolean;
  /** Of a picture, in pixels. */
  width?: number | null;
  height?: number | null;
  /** "image" for a picture, "video" for a film. */
  fileKind?: string;
  /** Under which everyone can see it. */
  shareId: string | null;
}

/** What the assistant has written. */
interface DocumentItem extends Listed {
  kind: 'document';
  format: string;
  language?: string | null;
  /** Its name outside the library. */
  fileName?: string | null;
  shortId: string | null;
}

/** A web page or an app that the assistant has built. */
interface PageItem extends Listed {
  kind: 'page';
  /** "react" for an app. */
  runtime: string;
  shortId: string | null;
  thumbUrl?: { light: string; dark: string } | null;
}
