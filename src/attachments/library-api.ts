import { final, mutation, query, replacing } from '@/foundation/backend/reference';

/** Names a file, a document or a page of the person's library. */
interface ItemRef {
  kind: string;
  id: string;
}

export const keyOf = ({ kind, id }: ItemRef) => `${kind}:${id}`;
export const refOf = ({ kind, id }: ItemRef): ItemRef => ({ kind, id });

interface Refused {
  kind: 'refused';
  /** For the person. */
  message: string;
  reason: string;
}

interface Held {
  kind: 'kept';
  /** One that is fresh was made just now, of bytes that the library had. */
  file: { storageId: string; fileId: string; fresh?: boolean };
}

type OfFile = { name: string; type: string; sha256?: string; folderId?: string };

export type Beginning = Refused | Held | { kind: 'upload'; url: string; thumbUrl?: string };

/** The backend functions of the library. */
export const libraryApi = {
  files: query<Record<string, unknown>>('library/browse:files'),
  documents: query<Record<string, unknown>>('library/browse:documents'),
  pages: query<Record<string, unknown>>('library/browse:pages'),
  folders: query('library/browse:folders'),
  usage: query('library/browse:usage'),
  search: query<{ text: string }>('library/browse:search'),
  peek: query<{ documentId: string }>('library/browse:peek'),
  ensureIndexed: mutation('library/indexing:ensure'),
  /** Asks for room, and whether the library already has the file. */
  begin: mutation<OfFile & { size: number; thumb?: true }, Beginning>('library/uploads:begin'),
  finish: mutation<
    OfFile & { storageId: string; width?: number; height?: number; thumbId?: string },
    Refused | (Omit<Held, 'kind'> & { kind?: string })
  >('library/uploads:finish'),
  discard: mutation<{ fileId: string }>('library/uploads:discard'),
  favorite: mutation<{ items: ItemRef[]; favorite: boolean }>('library/organize:favorite'),
  move: mutation<{ items: ItemRef[]; folderId: string | null }>('library/organize:move'),
  rename: replacing(mutation<{ item: ItemRef; name: string }>('library/organize:rename')),
  remove: final(mutation<{ items: ItemRef[] }>('library/organize:remove')),
  createFolder: mutation<{ name: string }>('library/organize:createFolder'),
  renameFolder: replacing(mutation<{ folderId: string; name: string }>('library/organize:renameFolder')),
  removeFolder: final(mutation<{ folderId: string }>('library/organize:removeFolder')),
  shareStart: final(mutation<{ fileId: string }>('library/share:start')),
  shareStop: mutation<{ fileId: string }>('library/share:stop'),
  ensureDocumentShareId: final(mutation<{ documentId: string }>('documents:ensureDocumentShareId')),
};
