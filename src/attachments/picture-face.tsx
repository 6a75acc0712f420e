/*
 * Draws a picture or video draft as a small square, in layers. An icon lies at the bottom, the
 * picture covers it once there is an address to load, and a veil goes on top until the draft is
 * ready. The veil holds the arrow after an error and the progress otherwise. A video that is ready
 * gets its mark instead of the veil.
 */
import IconPhotoFilled from '@tabler/icons-react-native/IconPhotoFilled';
import IconRefresh from '@tabler/icons-react-native/IconRefresh';
import IconVideoFilled from '@tabler/icons-react-native/IconVideoFilled';
import { Image } from 'expo-image';
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';

import type { DraftAttachment } from './draft-attachment';
import { DraftProgress } from './draft-progress';
import { isVideoType } from './file-types';
import { TILE, TILE_RADIUS } from './tile-measures';
import { VideoMark } from './video-mark';

/** On a picture, whatever the theme. */
const VEIL = 'rgba(0, 0, 0, 0.38)';
/**
 * Mostly see-through white, because the progress is drawn on the dark veil and not on the theme's
 * colours.
 */
const TRACK = 'rgba(255, 255, 255, 0.35)';

/** A picture or video as a small square. */
export function PictureFace({ attachment, onError }: { attachment: DraftAttachment; onError?: () => void }) {
  // The hover colour fills the square, so it shows wherever there is no picture yet.
  const { hover } = useColors();
  const { type, uri, preview, durationMs, status } = attachment;
  // A known duration is enough to make it a video, even where the type doesn't say so.
  const isVideo = isVideoType(type) || durationMs !== undefined;
  // The `uri` of a video is not given to the image, so a video without a preview shows its icon
  // alone. A picture falls back to its `uri`.
  const address = isVideo ? preview : (preview ?? uri);

  return (
    <View style={[styles.face, { backgroundColor: hover }]}>
      {isVideo ? (
        <Icon sf="video.fill" fallback={IconVideoFilled} size={22} ink="foregroundMuted" />
      ) : (
        !address && <Icon sf="photo.fill" fallback={IconPhotoFilled} size={22} ink="foregroundMuted" />
      )}
      {!!address && (
        <Image
          source={address}
          contentFit="cover"
          // In browsers a transition that ends before the picture has loaded leaves it unseen.
          transition={null}
          onError={onError}
          accessible={false}
          accessibilityLabel=""
          style={StyleSheet.absoluteFill}
        />
      )}
      {isVideo && status === 'ready' && <VideoMark durationMs={durationMs} glyph />}
      {status !== 'ready' && (
        <View style={styles.veil}>
          {status === 'error' ? (
            <Icon sf="arrow.clockwise" fallback={IconRefresh} size={18} weight="semibold" color="#ffffff" />
          ) : (
            <DraftProgress attachment={attachment} color="#ffffff" track={TRACK} />
          )}
        </View>
      )}
    </View>
  );
}

/**
 * `as const` keeps the literal types. As plain strings these values would not fit the style types
 * below.
 */
const centred = { alignItems: 'center', justifyContent: 'center' } as const;

/**
 * The hidden overflow cuts the picture and the veil, which both fill the square, to its rounded
 * corners.
 */
const styles = StyleSheet.create({
  face: { ...centred, width: TILE, height: TILE, borderRadius: TILE_RADIUS, borderCurve: 'continuous', overflow: 'hidden' },
  veil: { ...StyleSheet.absoluteFill, ...centred, backgroundColor: VEIL },
});
