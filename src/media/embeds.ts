/**
 * Recognises addresses of media sites whose items can be played in place. matchEmbed reduces a URL
 * to host, path segments and query, offers that to the providers in turn and takes the first
 * match. A provider checks the host, picks an id out of the segments or the query and tests its
 * form, mostly through found. The ids go into player and page addresses later, so these patterns
 * also decide which characters can end up there.
 */
export type FrameShape = 'wide' | 'tall' | 'strip' | 'panel';

/** A page of a media site that can be played in place. */
export interface EmbedMatch {
  provider: ProviderKey;
  shape: FrameShape;
  /** The item, in the provider's own form. */
  id: string;
  /** In seconds. */
  startAt?: number;
}

interface Address {
  /**
   * In lower case, without a leading www, m or music.
   */
  host: string;
  /**
   * Empty parts are left out, so doubled and trailing slashes make no difference.
   */
  segments: readonly string[];
  query: URLSearchParams;
}

type Found = Omit<EmbedMatch, 'provider' | 'shape'> & { shape?: FrameShape };

interface Provider {
  shape: FrameShape;
  match: (address: Address) => Found | null;
}

/**
 * Gives null for a missing id as well as for one of the wrong form, so matchers can pass on
 * segments that may not be there.
 */
const found = (id: string | undefined, form: RegExp, more?: Partial<Found>): Found | null =>
  id !== undefined && form.test(id) ? { id, ...more } : null;

const PROVIDERS = {
  youtube: {
    shape: 'wide',
    match({ host, segments: [first, second], query }) {
      const isMain = host === 'youtube.com' || host === 'youtube-nocookie.com';
      if (!isMain && host !== 'youtu.be') return null;
      // The parameter t wins; start is read only where t is missing or gives no time, as "0" does.
      const startAt = secondsOf(query.get('t')) ?? secondsOf(query.get('start'));
      const start = startAt === undefined ? undefined : { startAt };
      const form = /^[\w-]{11}$/;
      if (!isMain) return found(first, form, start);
      if (first === 'watch') return found(query.get('v') ?? undefined, form, start);
      if (first === 'shorts') return found(second, form, { shape: 'tall', ...start });
      return first && ['embed', 'live', 'v'].includes(first) ? found(second, form, start) : null;
    },
  },
  vimeo: {
    shape: 'wide',
    match({ host, segments }) {
      const isPlayer = host === 'player.vimeo.com' && segments[0] === 'video';
      if (!isPlayer && host !== 'vimeo.com') return null;
      // A player address has the extra segment video in front. Without it, both forms are a number
      // and perhaps a hash.
      const [video, hash = ''] = isPlayer ? segments.slice(1) : segments;
      // An unlisted video needs its hash.
      const id = /^[\da-f]{6,}$/.test(hash) ? `${video}/${hash}` : video;
      // The end stays open after a slash because the hash was tested above. A second segment that
      // is no hash has been dropped by then, and the number still matches alone.
      return found(id, /^\d{6,}(?:\/|$)/);
    },
  },
  dailymotion: {
    shape: 'wide',
    match({ host, segments: [first, second] }) {
      const form = /^[a-z\d]{5,}$/i;
      if (host === 'dai.ly') return found(first, form);
      return host === 'dailymotion.com' && first === 'video' ? found(second, form) : null;
    },
  },
  loom: {
    shape: 'wide',
    match: ({ host, segments: [first, second] }) =>
      host === 'loom.com' && (first === 'share' || first === 'embed') ? found(second, /^[\da-f]{20,}$/) : null,
  },
  streamable: {
    shape: 'wide',
    match: ({ host, segments }) =>
      host === 'streamable.com' && segments.length <= 2
        ? found(segments[0] === 'e' ? segments[1] : segments[0], /^[a-z\d]{4,}$/)
        : null,
  },
  twitch: {
    shape: 'wide',
    match({ host, segments: [first, second, third], query }) {
      // Without the check of first, a missing segment would become clip/undefined, which fits the
      // pattern.
      if (host === 'clips.twitch.tv') return first === 'embed' ? null : found(first && `clip/${first}`, /^clip\/[\w-]+$/);
      if (host !== 'twitch.tv') return null;
      // For /videos/12?t=1h this gives the id video/12 and a start of 3600.
      if (first === 'videos' && second && /^\d+$/.test(second)) {
        const startAt = secondsOf(query.get('t'));
        return { id: `video/${second}`, ...(startAt !== undefined && { startAt }) };
      }
      return second === 'clip' ? found(third && `clip/${third}`, /^clip\/[\w-]+$/) : null;
    },
  },
  tiktok: {
    shape: 'tall',
    // A missing number turns into the word undefined here, and the pattern refuses it because it
    // wants digits.
    match: ({ host, segments: [user, kind, video, more] }) =>
      host === 'tiktok.com' && kind === 'video' && more === undefined ? found(`${user}/${video}`, /^@[\w.-]+\/\d+$/) : null,
  },
  spotify: {
    shape: 'strip',
    match({ host, segments }) {
      if (host !== 'open.spotify.com') return null;
      // A language segment such as intl-de may stand before the kind and is skipped.
      const [kind, item] = segments[0]?.startsWith('intl-') ? segments.slice(1) : segments;
      const isSingle = kind === 'track' || kind === 'episode';
      // The least length matters: a missing item gives album/undefined, and that word has 9
      // letters where 10 are asked for.
      const form = /^(?:track|episode|album|playlist|show)\/[a-z\d]{10,}$/i;
      return found(`${kind}/${item}`, form, { shape: isSingle ? 'strip' : 'panel' });
    },
  },
  soundcloud: {
    shape: 'strip',
    match({ host, segments }) {
      if (host !== 'soundcloud.com') return null;
      const isSet = segments.length === 3 && segments[1] === 'sets';
      if (!isSet && segments.length !== 2) return null;
      // The lookahead refuses some of the site's own pages, which otherwise look like a user and a
      // track. It includes the slash, so a user whose name merely begins with "you" still matches.
      const form = /^(?!(?:discover|search|you|pages|charts)\/)[\w-]+(?:\/[\w-]+)+$/;
      return found(segments.join('/'), form, { shape: isSet ? 'panel' : 'strip' });
    },
  },
} satisfies Record<string, Provider>;

/**
 * The table uses satisfies and not a type annotation, which keeps its exact keys; with an
 * annotation this would be any string.
 */
export type ProviderKey = keyof typeof PROVIDERS;

/** The item of a media site that an address points to. */
export function matchEmbed({ hostname, pathname, searchParams }: URL): EmbedMatch | null {
  const host = hostname.toLowerCase().replace(/^(?:www|m|music)\./, '');
  const address: Address = { host, segments: pathname.split('/').filter(Boolean), query: searchParams };
  for (const [provider, { shape, match }] of Object.entries<Provider>(PROVIDERS)) {
    const item = match(address);
    // The item is spread last so that a shape of its own replaces the provider's: a YouTube short
    // becomes tall.
    if (item) return { provider: provider as ProviderKey, shape, ...item };
  }
  return null;
}

/** Reads a start time such as "90", "90s" or "1h2m3s". */
function secondsOf(text: string | null): number | undefined {
  if (!text) return undefined;
  const time = /^\d+$/.test(text) ? `${text}s` : text;
  const [, hours = 0, minutes = 0, seconds = 0] = /^(?:(\d+)h)?(?:(\d+)m)?(?:(\d+)s)?$/.exec(time) ?? [];
  // "1h2m3s" gives 3600 + 120 + 3 = 3723. A text that doesn't fit the pattern adds up to 0, and 0
  // becomes undefined, so a start at the very beginning counts as none.
  return Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds) || undefined;
}
