import { expect, it } from 'vitest';

import { sessionActivity } from './session-activity';

it.each([
  ['Ran git push origin main', 'Pushing changes…'],
  ['Running gh  pr create', 'Opening a pull request…'],
  ['Ran linter .', 'Working…'],
  ['Looking at the tests', 'Looking at the tests'],
  [' ', 'From the note'],
])('%s', (step, words) => {
  expect(sessionActivity({ state: 'running', steps: ['Ran ls', step], note: ' From the note ' })).toBe(words);
});

it('starts without words', () => {
  expect(sessionActivity({ state: 'starting', steps: [] })).toBe('Starting session…');
});
