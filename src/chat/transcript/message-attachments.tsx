import { memo, useState } from 'react';
import { Text, View } from 'react-native';

import { FileGlyph } from '@/attachments/file-glyph';
import { describeAttachment } from '@/attachments/file-types';
import { FlightTile } from '@/chat/flights/flight-tile';
import { PressableScale } from '@/controls/pressable-scale';
import { openFile } from '@/files/open-file';
import { formatSize } from '@/foundation/file-kinds/format-size';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { radius, typography } from '@/foundation/theme/tokens';
import { usePicturePresenter, type ViewerOrigin } from '@/media/picture-viewer';
import { rememberedRatio } from '@/media/remembered-pictures';
import type { ChatAttachment } from '@/message/message';
import { Picture } from '@/media/picture';

import { isArriving, isShownPicture, thumbnailSize, viewerImageOf } from './message-pictures';

const THUMBNAIL_RADIUS = 12;

/** The pictures and files that were sent with a message. */
export const MessageAttachments = memo(function MessageAttachments({ attachments }: { attachments: readonly ChatAttachment[] }) {
  const styles = useStyles();
  // A flight finds each tile by its place in the message.
  const placed = attachments.map((attachment, place) => ({ attachment, place }));
  const inRow = ({ attachment }: (typeof placed)[number]) => isShownPicture(attachment) || isArriving(attachment);
  const pictures = placed.filter(inRow);
  const files = placed.filter((each) => !inRow(each));
  /** Addresses of pictures that can't be drawn here. They stay in their places, as files. */
  const [broken, setBroken] = useState<readonly string[]>([]);
  const shown = attachments.filter(isShownPicture).filter(({ url }) => !broken.includes(url));

  const present = usePicturePresenter();
  const open = (attachment: ChatAttachment, origin: ViewerOrigin) =>
    present?.(
      shown.map((each) => viewerImageOf(each)),
      shown.findIndex((each) => each === attachment),
      origin,
    );

  return (
    <View style={styles.attachments}>
      {pictures.length > 0 && (
        <View style={styles.pictures}>
          {pictures.map(({ attachment, place }) => (
            <FlightTile key={attachment.id} index={place}>
              {!isShownPicture(attachment) ? (
                <View accessible role="img" aria-label={attachment.name} style={styles.arriving} />
              ) : broken.includes(attachment.url) ? (
                <FileTile attachment={attachment} />
              ) : (
                <Thumbnail
                  attachment={attachment}
                  onPress={present && ((origin) => open(attachment, origin))}
                  onError={() => setBroken((all) => [...all, attachment.url])}
                />
              )}
            </FlightTile>
          ))}
        </View>
      )}
      {files.map(({ attachment, place }) => (
        <FlightTile key={attachment.id} index={place}>
          <FileTile attachment={attachment} />
        </FlightTile>
      ))}
    </View>
  );
});

interface ThumbnailProps {
  attachment: ChatAttachment & { url: string };
  onPress?: (origin: ViewerOrigin) => void;
  onError?: () => void;
}

export function Thumbnail({ attachment, onPress, onError }: ThumbnailProps) {
  const { url, name, width, height } = attachment;
  const [measured, setMeasured] = useState<{ url: string; ratio: number }>();
  const known = width && height ? width / height : measured?.url === url ? measured.ratio : rememberedRatio(url);
  return (
    <Picture
      uri={url}
      cacheKey={`sent-preview:${url}`}
      radius={THUMBNAIL_RADIUS}
      accessibilityLabel={name}
      // The phone's own file has just been seen in the composer.
      entrance={/^https?:/.test(url) ? 'dissolve' : 'none'}
      onPress={onPress}
      onError={onError}
      onMeasure={known === undefined ? (across, down) => setMeasured({ url, ratio: across / down }) : undefined}
      style={thumbnailSize(known)}
    />
  );
}

export function FileTile({ attachment }: { attachment: ChatAttachment }) {
  const styles = useStyles();
  const colors = useColors();
  const { name, type, size, url } = attachment;
  const { kind, label } = describeAttachment(attachment);
  return (
    <PressableScale
      disabled={!url}
      onPress={() => url && openFile({ name, type, size, url })}
      accessibilityLabel={[name, label, formatSize(size)].join(', ')}
      style={styles.file}
    >
      <FileGlyph kind={kind} size={18} color={colors.foregroundSoft} />
      <View style={styles.words}>
        <Text numberOfLines={1} ellipsizeMode="middle" style={styles.name}>
          {name}
        </Text>
        <Text numberOfLines={1} style={styles.detail}>
          {label} · {formatSize(size)}
        </Text>
      </View>
    </PressableScale>
  );
}

const GAP = 6;

const useStyles = createThemedStyles((colors) => ({
  attachments: { alignItems: 'flex-end', gap: GAP },
  pictures: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: GAP },
  arriving: { ...thumbnailSize(), borderRadius: THUMBNAIL_RADIUS, backgroundColor: colors.secondary },
  file: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    maxWidth: 260,
    minHeight: 52,
    paddingVertical: 8,
    paddingLeft: 12,
    paddingRight: 16,
    borderRadius: radius.card,
    borderCurve: 'continuous',
    backgroundColor: colors.secondary,
  },
  words: { flexShrink: 1 },
  name: { ...typography.footnote, fontWeight: '500', color: colors.foreground },
  detail: { ...typography.caption, color: colors.foregroundMuted },
}));
