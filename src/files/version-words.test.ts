import { expect, test } from 'vitest';

import { cardLine, changeNote, formatWhen, versionLine, versionPlace, withVersion } from './version-words';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;

test('versions are named from the second one on', () => {
  expect(withVersion('PY file', { version: 2 })).toBe('PY file · Version 2');
  expect(withVersion('PY file', {})).toBe('PY file');
  expect(withVersion(undefined, { version: 4 })).toBe('Version 4');
  expect([versionPlace(2, 5), versionPlace(5, 5)]).toEqual(['Version 2 of 5', 'Version 5']);
});

test('an edit tells its changes, also before the document has come', () => {
  const edit = { op: 'edit', editCount: 3 } as const;
  expect(changeNote(edit)).toBe('Updated · 3 changes');
  expect(changeNote(edit, { version: 4 })).toBe('Version 4 · 3 changes');
  expect(changeNote({ op: 'create' }, { version: 1 })).toBeUndefined();
  expect(cardLine({ op: 'create' }, { version: 2 }, 'Document')).toBe('Document · Version 2');
  expect(cardLine({ op: 'edit', editCount: 1 }, { version: 2 }, 'Document')).toBe('Version 2 · 1 change');
});

test.each([
  [-5000, 'just now'],
  [59_000, 'just now'],
  [59 * MINUTE, '59 min ago'],
  [HOUR, '1 hr ago'],
  [24 * HOUR - 1, '23 hr ago'],
  [24 * HOUR, 'yesterday'],
  [48 * HOUR - 1, 'yesterday'],
  [48 * HOUR, 'Jun 13'],
  [400 * 24 * HOUR, 'May 11, 2024'],
])('%i ms ago is %s', (age, words) => {
  const now = new Date(2025, 5, 15, 12).getTime();
  expect(formatWhen(now - age, now)).toBe(words);
});

test('a version tells who made it', () => {
  const made = { by: 'assistant', createdAt: 0 };
  expect(versionLine({ ...made, how: 'rewritten' }, 5 * MINUTE)).toBe('Korvu rewrote it · 5 min ago');
  expect(versionLine({ ...made, by: 'user', how: 'restored', restoredFrom: 3 }, 0)).toBe('Restored version 3 · just now');
});
