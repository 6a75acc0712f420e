import { normalizeForSearch, searchTerm } from '@/foundation/search-text';
import type { Folder } from '@/thread-data/folders';
import type { ThreadSummary } from '@/thread-data/thread-summaries';

export const GROUP_LABEL = { pinned: 'Pinned', recent: 'Conversations' } as const;

type Group = keyof typeof GROUP_LABEL;

interface ThreadItem {
  kind: 'thread';
  key: string;
  thread: ThreadSummary;
  /** In a project. */
  indented: boolean;
  /** It is the thread beside the list. */
  active: boolean;
  /** A reply is being written. */
  running: boolean;
  /** Its project has been folded: the row closes and stays, so that it can open again. */
  collapsed: boolean;
}

/** One row of the thread list. A key stays with its thing from one list to the next. */
export type ListItem =
  | { kind: 'heading'; key: string; label: string; leading: boolean }
  | { kind: 'folder'; key: string; folder: Folder; count: number; open: boolean }
  | { kind: 'empty-folder'; key: string }
  | ThreadItem;

export interface ListView {
  activeThreadId: string | null;
  running: ReadonlySet<string>;
}

const NONE: ReadonlySet<string> = new Set();
const NO_VIEW: ListView = { activeThreadId: null, running: NONE };

/**
 * The rows of the thread list: the projects with their threads and then the others, or what the query finds. The rows
 * of a folded project are left out, unless it is among the `kept` ones.
 */
export function buildThreadListItems(
  threads: readonly ThreadSummary[],
  folders: readonly Folder[],
  folded: ReadonlySet<string>,
  query: string,
  kept: ReadonlySet<string> = NONE,
  view: ListView = NO_VIEW,
): ListItem[] {
  const term = searchTerm(query);
  if (term)
    return grouped(
      threads.filter((thread) => searchedTitle(thread).includes(term)),
      0,
      view,
    );

  const filed = new Map(folders.map(({ id }): [string, ThreadSummary[]] => [id, []]));
  const loose: ThreadSummary[] = [];
  for (const thread of threads) (filed.get(thread.folderId ?? '') ?? loose).push(thread);

  const items: ListItem[] = [];
  for (const folder of folders) {
    const { id } = folder;
    const own = filed.get(id) ?? [];
    const open = !folded.has(id);
    items.push({ kind: 'folder', key: `folder:${id}`, folder, count: own.length, open });
    if (!open && !kept.has(id)) continue;
    const place = { indented: true, collapsed: !open };
    for (const thread of [...pinnedOf(own), ...recentOf(own)]) items.push(threadItem(thread, place, view));
    if (open && own.length === 0) items.push({ kind: 'empty-folder', key: `empty:${id}` });
  }
  return [...items, ...grouped(loose, items.length, view)];
}

/** The pinned threads and the others, each under a heading. `above` says how many rows stand above them. */
function grouped(threads: readonly ThreadSummary[], above: number, view: ListView): ListItem[] {
  const items: ListItem[] = [];
  const place = { indented: false, collapsed: false };
  const add = (group: Group, members: readonly ThreadSummary[]) => {
    if (members.length === 0) return;
    const leading = above + items.length === 0;
    items.push({ kind: 'heading', key: `heading:${group}`, label: GROUP_LABEL[group], leading });
    for (const thread of members) items.push(threadItem(thread, place, view));
  };
  add('pinned', pinnedOf(threads));
  add('recent', recentOf(threads));
  return items;
}

const threadItem = (
  thread: ThreadSummary,
  place: Pick<ThreadItem, 'indented' | 'collapsed'>,
  { activeThreadId, running }: ListView,
): ThreadItem => ({
  kind: 'thread',
  key: thread.id,
  thread,
  active: thread.id === activeThreadId,
  running: running.has(thread.id) || thread.waits === 'sending',
  ...place,
});

export const isPinned = ({ pinnedAt }: ThreadSummary) => pinnedAt !== null && pinnedAt !== undefined;

const pinnedOf = (threads: readonly ThreadSummary[]) =>
  threads.filter(isPinned).sort((one, other) => (other.pinnedAt ?? 0) - (one.pinnedAt ?? 0));

const recentOf = (threads: readonly ThreadSummary[]) =>
  threads.filter((thread) => !isPinned(thread)).sort((one, other) => other.updatedAt - one.updatedAt);

/** A summary is replaced when it changes, so what its title is searched by can be kept with it. */
const searchedTitles = new WeakMap<ThreadSummary, string>();

function searchedTitle(thread: ThreadSummary): string {
  let title = searchedTitles.get(thread);
  if (title === undefined) searchedTitles.set(thread, (title = normalizeForSearch(thread.title)));
  return title;
}
