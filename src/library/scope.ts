import { libraryApi } from '@/attachments/library-api';

/** What a list of the library shows. One with a folder shows that folder. */
export type Scope = { view: string } | { folderId: string };

/** The same text for the same scope. */
export const scopeKeyOf = (scope: Scope): string => ('folderId' in scope ? `folder:${scope.folderId}` : `view:${scope.view}`);

/** Things of each kind come in pages of their own. */
export const STREAMS = ['files', 'documents', 'pages'] as const;
export type Stream = (typeof STREAMS)[number];

type Arguments = { view: string; folderId?: string };

const same = (args: Arguments): Partial<Record<Stream, Arguments>> => ({ files: args, documents: args, pages: args });

const VIEWS: Record<string, Partial<Record<Stream, Arguments>>> = {
  all: same({ view: 'all' }),
  favorites: same({ view: 'favorites' }),
  images: { files: { view: 'images' } },
  documents: { files: { view: 'documents' }, documents: { view: 'all' }, pages: { view: 'all' } },
};

/** What each kind is asked for; those that have no place in the scope are left out. */
export function streamArguments(scopeKey: string): Partial<Record<Stream, Arguments>> {
  const colon = scopeKey.indexOf(':');
  const name = scopeKey.slice(colon + 1);
  if (scopeKey.startsWith('folder:')) return same({ view: 'all', folderId: name });
  return Object.hasOwn(VIEWS, name) ? VIEWS[name]! : {};
}

const PAGE_SIZE = 30;

/** Under which the answer for one page of a kind is found. */
export const pageKey = (stream: Stream, index: number) => `${stream}:${index}`;

export type Cursors = Readonly<Record<Stream, readonly (string | null)[]>>;

/** The live queries of all pages that are wanted. */
export function queriesFor(scopeKey: string, cursors: Cursors) {
  const args = streamArguments(scopeKey);
  const entries = STREAMS.flatMap((stream) => {
    const scoped = args[stream];
    if (!scoped) return [];
    return cursors[stream].map((cursor, index) => {
      const paginationOpts = { numItems: PAGE_SIZE, cursor };
      return [pageKey(stream, index), { query: libraryApi[stream], args: { ...scoped, paginationOpts } }] as const;
    });
  });
  return Object.fromEntries(entries);
}
