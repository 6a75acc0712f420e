/*
 * Checks which entries of a message row yield a size, and which of several for one address wins.
 */
import { expect, test } from 'vitest';

import { collectPictureSizes } from './measured-sizes';

/**
 * The address a appears three times, and the attachment's 9 by 8 replaces the others because it is
 * read last. b has no width, and phases of kind search aren't read.
 */
const row = {
  pictureSizes: [{ url: 'a', width: 1, height: 1 }, { url: 'b', width: 0, height: 5 }, null],
  phases: [
    { kind: 'image', sizes: [{ url: 'a', width: 2, height: 2 }] },
    { kind: 'imageSearch', results: [{ url: 'c', width: 3, height: 3 }, { width: 1, height: 1 }] },
    { kind: 'search', results: [{ url: 'd', width: 4, height: 4 }] },
  ],
  attachments: [{ url: 'a', width: 9, height: 8 }, { url: 'e', width: '5', height: 5 }],
};

test('the sizes in a message row, those of attachments first', () => {
  expect(collectPictureSizes(row)).toEqual({ a: { width: 9, height: 8 }, c: { width: 3, height: 3 } });
  expect(collectPictureSizes({ ...row, sealed: {} })).toBeUndefined();
  expect(collectPictureSizes({ pictureSizes: 'none' })).toBeUndefined();
});
