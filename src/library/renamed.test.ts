/*
 * Checks when the old ending is put behind a typed name, and when that name stands as it was
 * typed.
 */
import { expect, test } from 'vitest';

import type { LibraryItem } from './item';
import { renamed } from './renamed';

// "Logo v1.2" still gets .svg, as a typed ending must begin with a letter to count; "high.xyz" has
// such an ending and stays.
test.each([
  ['boats.parquet', 'application/octet-stream', 'Boats', 'Boats.parquet'],
  ['logo.svg', 'text/plain', 'Logo v1.2', 'Logo v1.2.svg'],
  ['tides.PY', 'text/plain', 'High', 'High.PY'],
  ['tides.py', 'text/plain', 'high.txt', 'high.txt'],
  ['tides.py', 'text/plain', 'high.xyz', 'high.xyz'],
  ['build.txt', 'text/plain', 'Makefile', 'Makefile'],
  ['pier.png', 'image/png', 'Pier', 'Pier'],
  ['data.2024', '', 'Data', 'Data'],
  ['LICENSE', 'text/plain', 'Terms', 'Terms'],
])('%s of type %j, renamed to %s, is called %s', (name, type, typed, expected) => {
  expect(renamed({ kind: 'file', name, type } as LibraryItem, typed)).toBe(expected);
});
