/*
 * Picks the player, picture or card that suits the kind of a linked media record. The comparison
 * given to memo goes by the content of the record, so an equal one made anew doesn't cause a
 * render.
 */
import { memo } from 'react';

import { jsonEqual } from '@/foundation/json-equal';

import { FileLinkCard } from './file-link-card';
import type { LinkedMedia } from './linked-media';
import { Picture } from './picture';
import { usePicturePresenter } from './picture-viewer';
import { AudioFileView } from './players/audio-file-view';
import { EmbedView } from './players/embed-view';
import { VideoFileView } from './players/video-file-view';

/** What a link on a line of its own points to. A growing reply makes its records anew, which disturbs nothing that plays. */
export const LinkedMediaView = memo(
  function LinkedMediaView({ media }: { media: LinkedMedia }) {
    // Every kind of LinkedMedia has its case and there is no default, so a new kind needs one here
    // to be drawn.
    switch (media.kind) {
      case 'video':
        return <VideoFileView media={media} />;
      case 'embed':
        return <EmbedView media={media} />;
      case 'audio':
        return <AudioFileView media={media} />;
      case 'gif':
        return <Gif media={media} />;
      case 'file':
        // The spread passes kind along too, which the card doesn't read.
        return <FileLinkCard {...media} />;
    }
  },
  (before, now) => jsonEqual(before.media, now.media),
);

function Gif({ media: { source, title } }: { media: Extract<LinkedMedia, { kind: 'gif' }> }) {
  // May be missing, and then the picture gets no press handler. Otherwise the viewer opens with a
  // list of one, hence the index 0.
  const present = usePicturePresenter();
  return (
    <Picture
      uri={source}
      moving
      accessibilityLabel={title ?? 'GIF'}
      onPress={present && ((origin) => present([{ url: source, caption: title }], 0, origin))}
    />
  );
}
