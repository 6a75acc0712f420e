import { expect, it } from 'vitest';

import { followPath, type OpenPage } from './open-pages';

const look = (pages: readonly OpenPage[]) => pages.map(({ id, key, isLeaving }) => `${key}#${id}${isLeaving ? ' leaves' : ''}`);

it('keeps the pages of the path, and draws those that leave over them', () => {
  const root = followPath([], ['root']);
  const open = followPath(root, ['root', '0:a', '1:b']);
  expect(followPath(open, ['root', '0:a', '1:b'])).toBe(open);

  const back = followPath(open, ['root', '0:a']);
  expect(look(back)).toEqual(['root#0', '0:a#1', '1:b#2 leaves']);
  // The same page again, while the old one is still on its way out, begins anew.
  expect(look(followPath(back, ['root', '0:a', '1:b']))).toEqual(['root#0', '0:a#1', '1:b#3', '1:b#2 leaves']);
  expect(look(followPath(back, ['root', '0:c']))).toEqual(['root#0', '0:c#3', '1:b#2 leaves', '0:a#1 leaves']);
});
