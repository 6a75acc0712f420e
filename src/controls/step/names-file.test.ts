/*
 * A table of steps pins when one counts as naming a file: by kind, by a tally of files or by a
 * title that opens with "read" as a whole word.
 */
import { expect, it } from 'vitest';

import { namesFile } from './names-file';

it.each([
  [{ kind: 'fileChange' }, true],
  [{ kind: 'work', tally: { noun: 'file' }, title: 'Looked around' }, true],
  [{ kind: 'work', title: 'reading notes.md' }, true],
  [{ kind: 'work', title: 'Read\u00A0notes.md' }, true],
  [{ kind: 'work', title: 'Readme written' }, false],
  [{ kind: 'work' }, false],
  [{ kind: 'search', title: 'Read notes.md' }, false],
])('%j', (step, names) => {
  expect(namesFile(step)).toBe(names);
});
