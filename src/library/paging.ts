import { record } from '@/foundation/readers';

/** One answer of a paged query. */
export interface Page<Item> {
  /** The newest first. */
  page: readonly Item[];
  isDone: boolean;
  /** Asks for the next page. */
  continueCursor: string;
}

/** Nothing while it is on its way. */
export type Answer<Item> = Page<Item> | Error | undefined;

export const isPage = <Item>(answer: Answer<Item>): answer is Page<Item> =>
  !(answer instanceof Error) && Array.isArray(record(answer)?.page);

/** The cursors of the pages that can be asked for now: each stands in the page before. */
export function cursorsToAsk(wanted: number, answers: readonly Answer<unknown>[]): (string | null)[] {
  const cursors: (string | null)[] = [null];
  for (let index = 1; index < wanted; index += 1) {
    const before = answers[index - 1];
    if (!isPage(before) || before.isDone) break;
    cursors.push(before.continueCursor);
  }
  return cursors;
}

export const sameCursors = (one: readonly (string | null)[], other: readonly (string | null)[]) =>
  one.length === other.length && one.every((cursor, index) => cursor === other[index]);

/** The pages of one kind as a single list. */
interface PagedList<Item> {
  items: readonly Item[];
  /** The first page has not come. */
  loading: boolean;
  /** Nothing more will come. */
  done: boolean;
  error: Error | null;
  loadingMore: boolean;
  canLoadMore: boolean;
}

export const NO_PAGES: PagedList<never> = {
  items: [],
  loading: false,
  done: true,
  error: null,
  loadingMore: false,
  canLoadMore: false,
};

/** A later page that fails ends the list without a word. */
export function pagedListOf<Item>(wanted: number, answers: readonly Answer<Item>[]): PagedList<Item> {
  const first = answers[0];
  if (first instanceof Error) return { ...NO_PAGES, error: first };
  if (!isPage(first)) return { ...NO_PAGES, loading: true, done: false };

  const items: Item[] = [];
  let count = 0;
  let isDone = false;
  for (const answer of answers) {
    if (!isPage(answer) || isDone) break;
    items.push(...answer.page);
    count += 1;
    isDone = answer.isDone;
  }
  const done = isDone || answers[count] instanceof Error;
  const hasAll = count >= Math.max(1, wanted);
  return { items, loading: false, done, error: null, loadingMore: !done && !hasAll, canLoadMore: !done && hasAll };
}

interface Merge<Item> {
  items: readonly Item[];
  loading: boolean;
  more: boolean;
  /** The places of the lists that must go on before anything older can be shown. */
  holding: readonly number[];
}

/**
 * Several lists as one, the newest first. What is older than the end of a list that goes on has to wait, as that list
 * could still bring something newer.
 */
export function mergeStreams<Item extends { createdAt: number }>(
  streams: readonly Pick<PagedList<Item>, 'items' | 'loading' | 'done'>[],
  keyOf: (item: Item) => string,
): Merge<Item> {
  const loading = streams.some((stream) => stream.loading);
  const more = streams.some((stream) => !stream.done);
  if (loading) return { items: [], loading, more, holding: [] };

  const edges = streams.map(({ items, done }) => (done ? -Infinity : (items.at(-1)?.createdAt ?? Infinity)));
  const cut = Math.max(-Infinity, ...edges);
  const items = streams
    .flatMap((stream) => stream.items.filter(({ createdAt }) => createdAt >= cut))
    .sort((a, b) => b.createdAt - a.createdAt || keyOf(a).localeCompare(keyOf(b)));
  return { items, loading, more, holding: more ? edges.flatMap((edge, index) => (edge === cut ? index : [])) : [] };
}

/** Each item once, where it stands first. */
export function withoutRepeats<Item>(items: readonly Item[], keyOf: (item: Item) => string): Item[] {
  const seen = new Set<string>();
  return items.filter((item) => {
    const key = keyOf(item);
    return !seen.has(key) && seen.add(key);
  });
}
