import { expect, test } from 'vitest';

import { classifyLink } from './classify-link';

const VIDEO = 'abcdefghijk';

test.each([
  ['https://m.youtube.com/watch?v=abcdefghijk&t=1h2m3s', { provider: 'youtube', shape: 'wide', id: VIDEO, startAt: 3723 }],
  ['https://youtu.be/abcdefghijk?t=0&start=42', { id: VIDEO, startAt: 42 }],
  ['https://www.youtube.com/shorts/abcdefghijk', { shape: 'tall' }],
  ['https://vimeo.com/123456789/abcdef0123', { provider: 'vimeo', id: '123456789/abcdef0123' }],
  ['https://clips.twitch.tv/SomeClip-1', { provider: 'twitch', id: 'clip/SomeClip-1' }],
  ['https://www.tiktok.com/@some.one/video/123', { shape: 'tall', id: '@some.one/123' }],
  ['https://open.spotify.com/intl-de/album/0123456789abc', { shape: 'panel', id: 'album/0123456789abc' }],
  ['https://soundcloud.com/someone/sets/some-set', { shape: 'panel', id: 'someone/sets/some-set' }],
  ['https://giphy.com/gifs/cat-jump-0123456789', { kind: 'gif', source: 'https://i.giphy.com/0123456789.gif' }],
  ['https://example.com/clip.gifv?x=1', { kind: 'video', loops: true, source: 'https://example.com/clip.mp4?x=1' }],
  ['https://www.example.com/a%20b.mp3', { kind: 'audio', name: 'a b.mp3', host: 'example.com' }],
  ['https://example.com/a%zz.mp3', { name: 'a%zz.mp3' }],
  ['https://example.com/report.PDF/', { kind: 'file', name: 'report.PDF', type: 'application/pdf' }],
  ['https://example.com/song.ogg', { kind: 'file', type: 'audio/ogg' }],
])('%s is shown in its place', (url, media) => {
  expect(classifyLink(url)).toMatchObject({ url, ...media });
});

test.each([
  'not an address',
  'ftp://example.com/a.mp4',
  'https://example.com/',
  'https://example.com/.mp4',
  'https://www.youtube.com/watch?v=abcdefghij',
  'https://vimeo.com/12345',
  'https://clips.twitch.tv/embed',
  'https://open.spotify.com/artist/0123456789abc',
  'https://soundcloud.com/discover/sets/some-set',
  'https://streamable.com/a/b/c',
  'https://giphy.com/gifs/cat-123',
])('%s stays a link', (url) => {
  expect(classifyLink(url)).toBeNull();
});

test.each([
  ['The  whole\ntalk', 'The whole talk'],
  ['https://example.com/a.mp4', undefined],
  ['HTTP://elsewhere.com', undefined],
  [' ', undefined],
])('"%s" as a title', (label, title) => {
  expect(classifyLink('https://example.com/a.mp4', label)?.title).toBe(title);
});
