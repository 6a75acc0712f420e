/*
 * Checks how a picture's name enters, leaves and is offered for the draft text, with short literal
 * strings whose offsets can be counted by hand. Text and caret are compared together, since an
 * edit that moves one without the other would put the next typed letter in the wrong place.
 */
import { expect, it } from 'vitest';

import { deletedImageTag, imageTargets, insertImageTag, removeImageTags } from './image-tags';

const cat = (start: number) => ({ start, end: start + 4, mention: { id: 'image:1', previewUrl: 'cat.jpg' } });

it.each([
  ['an "@" typed for it', '@', 1, '@cat ', 5],
  ['no "@" that ends a word', 'x@', 2, 'x@ @cat ', 8],
  ['the words around it', 'ab', 1, 'a @cat b', 7],
  // The caret must not jump to the next line.
  ['a line break after it', 'a \nb', 2, 'a @cat \nb', 7],
])('names a picture, minding %s', (_, text, at, expected, caret) => {
  expect(insertImageTag(text, { start: at, end: at }, 'cat')).toEqual({ text: expected, caret });
});

it('takes every name of a removed picture out of the text, and the caret along', () => {
  const text = '@cat and @cat there';
  const tags = [cat(0), cat(9)];
  // Names are cut from last to first, each with the space after it: 9 to 14, then 0 to 5. The
  // caret goes from 19 to 14 to 9.
  expect(removeImageTags(text, text.length, tags, '1')).toEqual({ text: 'and there', caret: 9 });
  // A caret inside the second name is held at that name's start, 9, and then moves back 5 with the
  // first cut.
  expect(removeImageTags(text, 11, tags, '1')).toEqual({ text: 'and there', caret: 4 });
  expect(removeImageTags(text, 0, tags, '2')).toBeNull();
});

it('deletes a name as a whole with its last character, and only then', () => {
  // Both spaces around the name stay, unlike when the picture itself is removed.
  expect(deletedImageTag('a @cat b', 'a @ca b', [cat(2)])).toEqual({ text: 'a  b', caret: 2 });
  expect(deletedImageTag('a @cat b', 'a @at b', [cat(2)])).toBeNull();
  expect(deletedImageTag('a @cat b', 'a @c b', [cat(2)])).toBeNull();
});

it('offers the pictures that are there to be named', () => {
  const file = { id: '1', name: 'a', type: 'image/png', uri: 'file:a', picture: true, status: 'uploading' } as const;
  const offered = imageTargets([
    file,
    { ...file, id: '2', preview: 'small:a' },
    { ...file, id: '3', status: 'preparing' },
    { ...file, id: '4', type: 'video/mp4' },
    { ...file, id: '5', picture: false },
  ]);
  expect(offered.map(({ id, previewUrl }) => [id, previewUrl])).toEqual([
    ['image:1', 'file:a'],
    ['image:2', 'small:a'],
  ]);
});
