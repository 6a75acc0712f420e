import { expect, it } from 'vitest';

import { noteShownText, shownTextOf } from './shown-text';

it('remembers what is shown of the newest replies', () => {
  for (const id of ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h', 'a', 'i']) noteShownText(id, `text of ${id}`);
  expect([shownTextOf('a'), shownTextOf('b')]).toEqual(['text of a', undefined]);
});
