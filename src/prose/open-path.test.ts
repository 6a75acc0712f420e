import { expect, test } from 'vitest';

import { withoutOpenPath } from './open-path';

test.each([
  ['see /Users/ana/hik', 'see '],
  ['see `/Users/ana', 'see '],
  ['see "C:\\Users', 'see '],
  ['see /Users/ana/plan.md ', 'see /Users/ana/plan.md '],
  ['one and/or', 'one and/or'],
  ['', ''],
])('%j is shown as %j', (text, shown) => {
  expect(withoutOpenPath(text)).toBe(shown);
});
