import IconPhoto from '@tabler/icons-react-native/IconPhoto';
import { Image } from 'expo-image';
import { useContext } from 'react';
import { useWindowDimensions } from 'react-native';

import { openFile } from '@/files/open-file';
import { describeFile } from '@/foundation/file-kinds/describe-file';
import { FILE_ICONS } from '@/foundation/file-kinds/file-icons';
import { formatSize } from '@/foundation/file-kinds/format-size';
import { tap } from '@/foundation/haptics';
import { Icon } from '@/foundation/icon';
import { spacing } from '@/foundation/theme/tokens';
import { usePicturePresenter } from '@/media/picture-viewer';
import type { ChatAttachment } from '@/message/message';
import { InlinePill } from '@/prose/inline-pill';
import { BUBBLE_LEAD, BUBBLE_PAD_X } from '@/reply/bubble';
import { BubbleMenuContext } from '@/reply/bubble-menu';

import { isShownPicture, nameAndKnownSize, viewerImageOf } from './message-pictures';

interface Props {
  attachment: ChatAttachment;
  /** All attachments of the message. */
  gallery?: readonly ChatAttachment[];
}

/** An attachment that the words of its message name. */
export function ImageTag({ attachment, gallery = [attachment] }: Props) {
  const { width } = useWindowDimensions();
  const { name, type, size, url } = attachment;
  const picture = isShownPicture(attachment);
  const present = usePicturePresenter();
  const openMenu = useContext(BubbleMenuContext);
  const canOpen = picture ? present !== undefined : Boolean(url);

  const open = () => {
    tap();
    if (!url) return;
    if (!picture) return openFile({ name, type, size, url });
    const pictures = gallery.filter(isShownPicture);
    present?.(
      pictures.map((each) => viewerImageOf(each, nameAndKnownSize)),
      pictures.findIndex(({ id }) => id === attachment.id),
    );
  };

  return (
    <InlinePill
      role="body"
      label={name}
      maxWidth={width - 2 * spacing.lg - BUBBLE_LEAD - 2 * BUBBLE_PAD_X}
      face={(side) => <Face attachment={attachment} size={side} />}
      onPress={canOpen ? open : undefined}
      onLongPress={openMenu}
      accessibilityRole={picture ? 'button' : 'link'}
      accessibilityLabel={size > 0 ? `${name}, ${formatSize(size)}` : name}
      accessibilityHint={canOpen ? (picture ? 'Opens the picture.' : 'Opens the file.') : undefined}
    />
  );
}

function Face({ attachment, size }: { attachment: ChatAttachment; size: number }) {
  if (isShownPicture(attachment)) {
    const { url } = attachment;
    return (
      <Image
        source={{ uri: url, cacheKey: `inline-image:${url}` }}
        cachePolicy="memory"
        contentFit="cover"
        accessibilityLabel=""
        style={{ width: size, height: size, borderRadius: 3 }}
      />
    );
  }
  const icon = attachment.type.startsWith('image/') ? PHOTO : FILE_ICONS[describeFile(attachment).glyph];
  return <Icon {...icon} size={size} ink="foregroundSoft" />;
}

const PHOTO = { sf: 'photo', fallback: IconPhoto } as const;
