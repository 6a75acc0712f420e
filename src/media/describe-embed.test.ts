/*
 * Sends addresses through matchEmbed and then describeEmbed, so that the ids one of them writes
 * and the addresses the other builds from them are checked together. The table compares players;
 * the last test looks at the page, details and kind of a few items.
 */
import { expect, test } from 'vitest';

import { describeEmbed } from './describe-embed';
import { matchEmbed } from './embeds';

/**
 * The `!` holds only for addresses that matchEmbed knows: for others it gives null, and
 * describeEmbed would throw. The host has a port, so its colon must come out as %3A.
 */
const describe = (url: string, dark = false) => describeEmbed(matchEmbed(new URL(url))!, { host: 'a.b:1', dark });

test.each([
  ['https://youtu.be/abcdefghijk?t=90', 'https://www.youtube-nocookie.com/embed/abcdefghijk?autoplay=1&rel=0&playsinline=1&start=90'],
  ['https://vimeo.com/123456789/abcdef0123', 'https://player.vimeo.com/video/123456789?autoplay=1&h=abcdef0123'],
  ['https://twitch.tv/videos/12?t=1h', 'https://player.twitch.tv/?video=12&parent=a.b%3A1&autoplay=true&time=3600s'],
  ['https://clips.twitch.tv/Some-1', 'https://clips.twitch.tv/embed?clip=Some-1&parent=a.b%3A1&autoplay=true'],
  ['https://www.tiktok.com/@some.one/video/123', 'https://www.tiktok.com/player/v1/123?autoplay=1'],
  ['https://soundcloud.com/a/b', 'https://w.soundcloud.com/player/?url=https%3A%2F%2Fsoundcloud.com%2Fa%2Fb&auto_play=true'],
])('%s has its player', (url, source) => {
  expect(describe(url).source).toBe(source);
  // None of these players takes a theme, so dark must change nothing.
  expect(describe(url, true).source).toBe(source);
});

test('what a site tells of an item', () => {
  expect(describe('https://open.spotify.com/album/0123456789abc', true)).toEqual({
    name: 'Spotify',
    source: 'https://open.spotify.com/embed/album/0123456789abc?theme=0',
    page: 'https://open.spotify.com/album/0123456789abc',
    poster: null,
    details: 'https://open.spotify.com/oembed?url=https%3A%2F%2Fopen.spotify.com%2Falbum%2F0123456789abc',
    kind: 'Album',
  });
  expect(describe('https://www.tiktok.com/@some.one/video/123').page).toBe('https://www.tiktok.com/@some.one/video/123');
  // The base of this address already has a query, so the page must be joined to it with & and not
  // with a second question mark.
  expect(describe('https://youtu.be/abcdefghijk').details).toMatch(/oembed\?format=json&url=https%3A/);
});
