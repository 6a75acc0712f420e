/*
 * Shows an embedded film or song as a still that turns into a web player, with a caption below
 * and, on request, a player over the whole screen. One handle from `useMediaPlayer` drives it all:
 * the still calls `play`, the caption `expand`, and closing the full player `collapse`. Both web
 * players report their time to `note` and begin at the handle's `startAt`, which is how the place
 * carries over between them.
 */
import { useTheme } from '@/foundation/theme/theme';

import { describeEmbed } from '../describe-embed';
import { useEmbedDetails } from '../embed-details';
import type { LinkedMedia } from '../linked-media';
import { AudioStill } from './audio-still';
import { FullPlayer } from './full-player';
import { FullWebMedia } from './full-web-media';
import { InlineWebPlayer } from './inline-web-player';
import { MediaBlock, MediaCaption, MediaFrame } from './media-frame';
import type { PlayerSource } from './player-page';
import { ScreenStill } from './screen-still';
import { useMediaPlayer } from './use-media-player';

/** A film or a song on another site, played in its own player. */
export function EmbedView({ media }: { media: Extract<LinkedMedia, { kind: 'embed' }> }) {
  const { provider, shape, id, startAt } = media;
  const { isDark } = useTheme();
  const player = useMediaPlayer();
  const { stage, expand, collapse, note, play } = player;

  // The player's own address is made with its page.
  const { name, page, poster, details: address, kind } = describeEmbed(media, { host: '', dark: isDark });
  const isAudio = shape === 'strip' || shape === 'panel';
  // Audio passes its address in any case, since its still shows an author and a cover that `media`
  // doesn't supply here. A film does so only when its title or poster is missing.
  const details = useEmbedDetails(isAudio || media.title === undefined || poster === null ? address : null);
  // A title that came with the medium wins over the looked-up one. With neither, the label falls
  // back to the site's name and "link".
  const title = media.title ?? details?.title;
  const label = title ?? `${name} link`;
  const size = { shape };
  // Leaves the `startAt` key out when there is none, instead of setting it to undefined. A start
  // of 0 is kept.
  const embed = { provider, shape, id, ...(startAt !== undefined && { startAt }) };
  const source: PlayerSource = { kind: 'embed', embed, dark: isDark };

  // `InlineWebPlayer` calls this for as long as its page isn't ready, and says whether the player
  // is on its way. Songs get a card with a cover, films a poster.
  const still = (loading: boolean) =>
    isAudio ? (
      <AudioStill
        label={label}
        title={title ?? name}
        detail={[details?.author, kind, name].filter(Boolean).join(' · ')}
        cover={details?.thumbnail}
        tall={shape === 'panel'}
        loading={loading}
        onPress={play}
      />
    ) : (
      <ScreenStill label={label} name={name} poster={poster ?? details?.thumbnail} loading={loading} onPress={play} />
    );

  return (
    <MediaBlock size={size}>
      <MediaFrame size={size} tone={isAudio ? 'card' : 'screen'}>
        <InlineWebPlayer player={player} source={source} title={label} still={still} />
      </MediaFrame>
      <MediaCaption
        title={isAudio ? undefined : title}
        link={{ label: isAudio ? `Open in ${name}` : name, url: page }}
        onExpand={stage ? expand : undefined}
      />
      {stage === 'full' && (
        <FullPlayer title={title ?? name} site={name} page={page} onClose={collapse}>
          {(area, presented) => (
            <FullWebMedia
              {...{ area, presented, size, source }}
              title={label}
              start={player.startAt}
              onTime={note}
            />
          )}
        </FullPlayer>
      )}
    </MediaBlock>
  );
}
