import { useState } from 'react';

import { addressOf } from '@/foundation/web-address';

import { fileNameOf, siteOf } from '../classify-link';
import { FileLinkCard } from '../file-link-card';
import type { LinkedMedia } from '../linked-media';
import { useMessageMeasures, usePictureSize } from '../message-measures';
import { rememberedRatio, rememberPicture } from '../remembered-pictures';
import { WIDESCREEN } from './frame-sizes';
import { FullPlayer } from './full-player';
import { FullWebMedia } from './full-web-media';
import { InlineWebPlayer } from './inline-web-player';
import { MediaBlock, MediaCaption, MediaFrame } from './media-frame';
import type { PlayerSource } from './player-page';
import { ScreenStill } from './screen-still';
import { useMediaPlayer } from './use-media-player';

interface Props {
  media: Pick<Extract<LinkedMedia, { kind: 'video' }>, 'url' | 'title' | 'source' | 'loops'>;
  /** Of the file, where the address doesn't tell. */
  name?: string;
  /** Where it comes from. */
  site?: string;
}

/** A film that a reply links to or has made. One that can't be played becomes a card that opens it elsewhere. */
export function VideoFileView({ media, name: given, site: from }: Props) {
  const { url, source: address, loops } = media;
  const player = useMediaPlayer();
  const { stage, startAt, expand, collapse, note, play } = player;
  const { report } = useMessageMeasures();
  const measured = usePictureSize(address);
  // What is above and below stays where it is: a size that is learned later is for the next time.
  const [size] = useState(() => ({
    ratio: measured ? measured.width / measured.height : (rememberedRatio(address) ?? WIDESCREEN),
  }));
  /** Over the whole screen there is nothing to keep in place. */
  const [fullSize, setFullSize] = useState(size);
  const [hasFailed, setHasFailed] = useState(false);

  const parsed = addressOf(url);
  const name = given ?? ((parsed && fileNameOf(parsed)) || 'Video');
  const site = from ?? (parsed ? siteOf(parsed) : url);
  const title = media.title ?? name;
  if (hasFailed) return <FileLinkCard url={url} title={media.title} name={name} type="video/mp4" host={site} />;

  const source: PlayerSource = { kind: 'file', url: address, loops };
  const learnSize = (width: number, height: number) => {
    rememberPicture(address, width, height);
    setFullSize({ ratio: width / height });
    if (!measured) report?.picture(address, width, height);
  };
  return (
    <MediaBlock size={size}>
      <MediaFrame size={size}>
        <InlineWebPlayer
          player={player}
          source={source}
          title={title}
          still={(loading) => <ScreenStill label={title} name={name} loading={loading} onPress={play} />}
          onSize={learnSize}
          onFailed={() => {
            setHasFailed(true);
            player.stop();
          }}
        />
      </MediaFrame>
      <MediaCaption title={media.title} link={{ label: site, url }} onExpand={stage ? expand : undefined} />
      {stage === 'full' && (
        <FullPlayer title={title} site={site} page={url} onClose={collapse}>
          {(area, presented) => (
            <FullWebMedia {...{ area, presented, source, title }} size={fullSize} start={startAt} onTime={note} />
          )}
        </FullPlayer>
      )}
    </MediaBlock>
  );
}
