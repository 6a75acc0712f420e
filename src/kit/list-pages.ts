import type { Key } from 'react';

const ROWS_A_PAGE = 40;

/** Rows of a list that are drawn together. */
interface ListPage {
  id: number;
  from: number;
  to: number;
}

interface Paged {
  pages: readonly ListPage[];
  /** By the key of a row, the page it is on. */
  pageOf: ReadonlyMap<Key, number>;
}

export const NO_PAGES: Paged = { pages: [], pageOf: new Map<Key, number>([]) };

/**
 * Cuts a list into pages, so that drawing more of it costs no more when it is long. Rows stay on the pages where they were
 * before, or a new row on top would push one out of each page, and those would be made anew.
 */
export function paged(keys: readonly Key[], before: Paged): Paged {
  const pages: ListPage[] = [];
  const pageOf = new Map<Key, number>([]);
  const used = new Set<number>([]);
  let next = Math.max(-1, ...before.pages.map(({ id }) => id)) + 1;
  keys.forEach((key, index) => {
    const known = before.pageOf.get(key);
    let page = pages.at(-1);
    const joins = page && (known === undefined ? page.to - page.from < ROWS_A_PAGE : known === page.id);
    if (page && joins) page.to = index + 1;
    else {
      page = { id: known === undefined || used.has(known) ? next++ : known, from: index, to: index + 1 };
      pages.push(page);
      used.add(page.id);
    }
    pageOf.set(key, page.id);
  });
  return { pages, pageOf };
}
