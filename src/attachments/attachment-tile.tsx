import IconX from '@tabler/icons-react-native/IconX';
import { memo, useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';

import { REFLOW } from '@/controls/form/message-motion';
import { Icon } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';
import { holdTouchesHere } from '@/platform/taps';

import type { DraftAttachment } from './draft-attachment';
import { FileFace } from './file-face';
import { isVideoType } from './file-types';
import { PictureFace } from './picture-face';
import { isReadingItem } from './reading-item';
import { TILE_IN, TILE_OUT } from './tile-motion';

interface Props {
  attachment: DraftAttachment;
  /** The name by which the message can speak of the picture. */
  imageName?: string;
  onMention: (name: string) => void;
  onRemove: (id: string) => void;
  onRetry: (id: string) => void;
}

/** One file on its way into a message. It is drawn anew when its own file changes, and not with its neighbours. */
export const AttachmentTile = memo(function AttachmentTile({
  attachment,
  imageName,
  onMention,
  onRemove,
  onRetry,
}: Props) {
  const colors = useColors();
  const { id, name, type, uri, preview, picture, status, error } = attachment;
  const [cannotDraw, setCannotDraw] = useState(false);
  const hasFailed = status === 'error';
  const isTaggable = !hasFailed && imageName !== undefined;
  // Without anything to draw they would all look alike: then the name tells them apart.
  const isSeen = status !== 'ready' || preview !== undefined || uri !== '';
  const isDrawn = isSeen && !cannotDraw && (picture || isVideoType(type));

  const remove = () => {
    // The next file comes to lie there: the second tap of two would remove that, too.
    holdTouchesHere();
    onRemove(id);
  };
  const pressed = () => {
    if (hasFailed) onRetry(id);
    else if (imageName !== undefined) onMention(imageName);
  };

  return (
    <Animated.View entering={TILE_IN} exiting={TILE_OUT} layout={REFLOW}>
      <Pressable
        role={hasFailed || isTaggable ? 'button' : 'img'}
        aria-label={hasFailed && error ? `${name}. ${error}` : name}
        accessibilityHint={hintFor(attachment, isTaggable)}
        disabled={!hasFailed && !isTaggable}
        onPress={pressed}
      >
        {isDrawn ? <PictureFace attachment={attachment} onError={picture ? () => setCannotDraw(true) : undefined} /> : <FileFace attachment={attachment} />}
      </Pressable>
      <Pressable
        role="button"
        aria-label={`Remove ${name}`}
        hitSlop={12}
        onPress={remove}
        style={[styles.badge, { backgroundColor: colors.foreground }]}
      >
        <Icon sf="xmark" fallback={IconX} size={9} weight="bold" ink="background" />
      </Pressable>
    </Animated.View>
  );
});

function hintFor(attachment: DraftAttachment, isTaggable: boolean) {
  if (attachment.status === 'error') return isReadingItem(attachment) ? 'Tries again.' : 'Tries the upload again.';
  return isTaggable ? 'Tags it in the message.' : undefined;
}

const styles = StyleSheet.create({
  badge: {
    position: 'absolute',
    top: 5,
    right: 5,
    width: 20,
    height: 20,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
