import { expect, it } from 'vitest';

import { nextFolderName, tidyFolderName } from './folders';

it.each([
  [[], 'New project'],
  [['New project 2'], 'New project'],
  [['New project', 'New project 2', 'New project 4'], 'New project 3'],
])('after %j comes %j', (taken, next) => {
  expect(nextFolderName(taken.map((name) => ({ name })))).toBe(next);
});

it.each([
  ['blanks before it cuts', `     ${'a'.repeat(80)}`, 'a'.repeat(80)],
  ['a character that does not fit whole', `${'a'.repeat(79)}🌊🌊`, 'a'.repeat(79)],
  ['nothing of one that just fits', `${'a'.repeat(78)}🌊🌊`, `${'a'.repeat(78)}🌊`],
])('takes %s off a name', (_, name, tidy) => {
  expect(tidyFolderName(name)).toBe(tidy);
});
