/*
 * Times how 5,000 made-up threads become list items. Each run goes through the builder and then a
 * keeper, which holds on to state between calls. The first case makes a new list and copies the
 * threads for each run, while the other two share one list, so its keeper has met earlier items.
 */
import type { ThreadSummary } from '../../src/thread-data/thread-summaries';
import { buildThreadListItems } from '../../src/threads/list/list-items';
import { createKeeper } from '../../src/threads/list/stable-items';
import { arrivals, timeGrowing, timeOf } from './timing';

const WORDS = ['Café', 'tides', 'the garden', 'a letter', 'Łódź', 'photos', 'Crêpes', 'old maps', 'stars', 'sleep'];

const threads = Array.from({ length: 5000 }, (_, index): ThreadSummary => {
  // The shift by `index >> 3` varies the mix: thread 9 takes words 9, 2 and 6, “sleep the garden
  // Crêpes”.
  const words = [0, 3, 7].map((step) => WORDS[(index + step * (index >> 3)) % WORDS.length]);
  return {
    id: `${index}`,
    title: words.join(' '),
    createdAt: 0,
    updatedAt: -index,
    locked: false,
    folderId: index % 5 ? null : `${index % 20}`,
  };
});
const folders = Array.from({ length: 20 }, (_, order) => ({ id: `${order}`, name: `Project ${order}`, order }));

/** From the summaries to the items, of which the changed ones are drawn anew. */
function makeList() {
  const keep = createKeeper();
  return (list: readonly ThreadSummary[], query = '') => keep(buildThreadListItems(list, folders, new Set(), query));
}

const list = makeList();
/**
 * Gives each run another title, so that there is a change to find.
 */
let count = 0;

export const cases = {
  '5,000 threads: the first search key': () => ({
    Korvu: timeOf(() =>
      makeList()(
        threads.map((thread) => ({ ...thread })),
        'g',
      ),
    ),
  }),
  '5,000 threads: the six keys of “garden”': () => ({
    Korvu: timeGrowing(arrivals('garden', 1), () => (query) => list(threads, query)),
  }),
  '5,000 threads: one of them changes': () => ({
    Korvu: timeOf(() => list(threads.with(40, { ...threads[40]!, title: `New ${count++}` }))),
  }),
};
