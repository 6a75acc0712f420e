/*
 * Turns a matched item into the addresses and words that are needed to show it. describeEmbed
 * picks the provider's entry in SITES, builds the item's page from its id, and makes the details
 * address out of that page. Some ids are two parts around a slash, written so by the matchers in
 * embeds.ts and taken apart again here, so a change to an id's form has to be made on both sides.
 */
import type { EmbedMatch, ProviderKey } from './embeds';

/** What a media site offers of one of its items. */
interface EmbedDescription {
  /** Of the site. */
  name: string;
  /** The address of its player. */
  source: string;
  /** The item's own page. */
  page: string;
  /** A still picture. */
  poster: string | null;
  /** Answers with the item's title, author and picture. */
  details: string | null;
  /** What the item is, in a word. */
  kind: string | null;
}

interface Options {
  /** The name of the host whose page will show the player. */
  host: string;
  dark: boolean;
}

type Item = Pick<EmbedMatch, 'id' | 'startAt'>;

interface Site {
  name: string;
  /**
   * Gets the whole item because some players can start partway; the other methods need only the
   * id.
   */
  player(item: Item, options: Options): string;
  page(id: string): string;
  poster?(id: string): string;
  /** The address that answers questions about pages of the site. */
  details?: string;
  /**
   * An empty string is allowed and ends as null in the description.
   */
  kind?(id: string): string;
}

const SPOTIFY_KINDS: Partial<Record<string, string>> = {
  track: 'Song',
  episode: 'Episode',
  album: 'Album',
  playlist: 'Playlist',
  show: 'Podcast',
};

const soundcloudPage = (id: string) => `https://soundcloud.com/${id}`;

/**
 * A Record over ProviderKey makes the compiler ask for an entry here as soon as embeds.ts gains a
 * provider.
 */
const SITES: Record<ProviderKey, Site> = {
  youtube: {
    name: 'YouTube',
    // The start is cut to whole seconds, and left out when it is 0 or undefined.
    player: ({ id, startAt }) =>
      `https://www.youtube-nocookie.com/embed/${id}?autoplay=1&rel=0&playsinline=1${startAt ? `&start=${Math.floor(startAt)}` : ''}`,
    page: (id) => `https://www.youtube.com/watch?v=${id}`,
    poster: (id) => `https://i.ytimg.com/vi/${id}/hqdefault.jpg`,
    details: 'https://www.youtube.com/oembed?format=json',
  },
  vimeo: {
    name: 'Vimeo',
    player({ id }) {
      // An unlisted video has an id such as 123456789/abcdef0123: the number goes into the path
      // and the hash into h. A plain number has no second part, so h is left out.
      const [video, hash] = id.split('/');
      return `https://player.vimeo.com/video/${video}?autoplay=1${hash ? `&h=${hash}` : ''}`;
    },
    page: (id) => `https://vimeo.com/${id}`,
    details: 'https://vimeo.com/api/oembed.json',
  },
  dailymotion: {
    name: 'Dailymotion',
    player: ({ id }) => `https://geo.dailymotion.com/player.html?video=${id}&autoplay=1`,
    page: (id) => `https://www.dailymotion.com/video/${id}`,
    poster: (id) => `https://www.dailymotion.com/thumbnail/video/${id}`,
  },
  loom: {
    name: 'Loom',
    player: ({ id }) => `https://www.loom.com/embed/${id}?autoplay=1`,
    page: (id) => `https://www.loom.com/share/${id}`,
  },
  streamable: {
    name: 'Streamable',
    player: ({ id }) => `https://streamable.com/e/${id}?autoplay=1`,
    page: (id) => `https://streamable.com/${id}`,
    details: 'https://api.streamable.com/oembed.json',
  },
  twitch: {
    name: 'Twitch',
    player({ id, startAt }, { host }) {
      // The id is clip/… or video/…, and its first part chooses between two players on different
      // hosts. Only the one for videos is given a start time: 3600 becomes time=3600s.
      const [kind, item] = id.split('/');
      // Twitch plays only inside a page whose host is named in parent.
      const rest = `parent=${encodeURIComponent(host)}&autoplay=true`;
      if (kind === 'clip') return `https://clips.twitch.tv/embed?clip=${item}&${rest}`;
      return `https://player.twitch.tv/?video=${item}&${rest}${startAt ? `&time=${Math.floor(startAt)}s` : ''}`;
    },
    page(id) {
      const [kind, item] = id.split('/');
      return kind === 'clip' ? `https://clips.twitch.tv/${item}` : `https://www.twitch.tv/videos/${item}`;
    },
  },
  tiktok: {
    name: 'TikTok',
    // The id is the user and the number of the video, and the player takes only the number.
    player: ({ id }) => `https://www.tiktok.com/player/v1/${id.split('/')[1]}?autoplay=1`,
    page: (id) => `https://www.tiktok.com/${id.replace('/', '/video/')}`,
    details: 'https://www.tiktok.com/oembed',
  },
  spotify: {
    name: 'Spotify',
    player: ({ id }, { dark }) => `https://open.spotify.com/embed/${id}${dark ? '?theme=0' : ''}`,
    page: (id) => `https://open.spotify.com/${id}`,
    details: 'https://open.spotify.com/oembed',
    kind: (id) => SPOTIFY_KINDS[id.split('/')[0]!] ?? '',
  },
  soundcloud: {
    name: 'SoundCloud',
    // URLSearchParams encodes the page's address, which keeps its colon and slashes inside the url
    // parameter.
    player: ({ id }) =>
      `https://w.soundcloud.com/player/?${new URLSearchParams({ url: soundcloudPage(id), auto_play: 'true' })}`,
    page: soundcloudPage,
    details: 'https://soundcloud.com/oembed?format=json',
    // A set's id is user/sets/name, while a track's is user/name.
    kind: (id) => (id.includes('/sets/') ? 'Playlist' : 'Track'),
  },
};

/**
 * The methods are taken off their entry and called without it, so none of them may use `this`.
 */
export function describeEmbed(embed: Pick<EmbedMatch, 'provider' | 'id' | 'startAt'>, options: Options): EmbedDescription {
  const { id, provider } = embed;
  const { name, player, page, poster, details, kind } = SITES[provider];
  // Needed twice: as the page itself and, encoded, as the url that the details address asks about.
  const address = page(id);
  return {
    name,
    source: player(embed, options),
    page: address,
    poster: poster?.(id) ?? null,
    details: details ? `${details}${details.includes('?') ? '&' : '?'}url=${encodeURIComponent(address)}` : null,
    kind: kind?.(id) || null,
  };
}
