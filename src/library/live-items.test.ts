/*
 * Checks that the viewer's items outlive their list, and which items of a changed list are held
 * back from a reader.
 */
import { expect, it } from 'vitest';

import type { LibraryItem } from './item';
import { stillItems } from './items/still-items';
import { createLiveItems, liveItem, requestFor } from './live-items';

const item = (id: string, favorite = true) => ({ kind: 'file', id, name: id, favorite }) as LibraryItem;
const [a, b] = [item('a'), item('b')];

it('keeps an item that has left its list as it was last, with what is then done to it', () => {
  const live = createLiveItems();
  const request = requestFor(a, [a, b], 'favorites');
  live.follow(request);
  const isStarred = () => liveItem(request, live.get(), 'file:a')?.favorite;

  // The later note brings only b. It is merged over what is known and removes nothing, so a stays,
  // with its change.
  live.change(a, { favorite: false });
  live.note('favorites', [b]);
  expect(isStarred()).toBe(false);
  live.change(a, { favorite: true });
  expect(isStarred()).toBe(true);

  live.note('another list', [item('a', false)]);
  expect(isStarred()).toBe(true);
  live.note('favorites', [{ ...a, name: 'new' } as LibraryItem]);
  expect(liveItem(request, live.get(), 'file:a')?.name).toBe('new');
});

it('lets new things wait for someone who reads on, but neither older ones nor gaps', () => {
  const [c, d, e] = [item('c'), item('d'), item('e')];
  // The last known item is c, at 2. The new d at 0 waits, e at 3 is shown, and b is gone.
  expect(stillItems([a, b, c], [d, a, c, e])).toEqual([a, c, e]);
});
