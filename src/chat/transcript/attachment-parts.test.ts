import { expect, test } from 'vitest';

import { attachmentParts } from './attachment-parts';

const files = [
  { name: 'a.png', type: 'image/png' },
  { name: 'a.png.zip', type: 'application/zip' },
  { name: 'Plan B.jpg', type: 'image/jpeg' },
  { name: '', type: 'image/png' },
];

test.each([
  ['Look at @A.PNG, please', ['Look at ', ['@A.PNG', 0], ', please']],
  ['@a.png.zip', [['@a.png.zip', 1]]],
  ['@a.pngx and @a.pngé', ['@a.pngx and @a.pngé']],
  ['@plan b.jpg\n@a.png', [['@plan b.jpg', 2], '\n', ['@a.png', 0]]],
  ['me@a.png or (@a.png)', ['me@a.png or (@a.png)']],
  ['(@Image 2)', ['(', ['@Image 2', 2], ')']],
  ['@Image 1@Image 1 @Image 01 x@Image 1 @Image 9 @Image 1st', [['@Image 1', 0], '@Image 1 @Image 01 x@Image 1 @Image 9 @Image 1st']],
  ['Nothing here', ['Nothing here']],
  ['', []],
])('%s', (text, parts) => {
  expect(attachmentParts(text, files).map((part) => (typeof part === 'string' ? part : [part.text, part.index]))).toEqual(parts);
});
