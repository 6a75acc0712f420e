import { clamp } from '@/foundation/clamp';
import { formatSize } from '@/foundation/file-kinds/format-size';
import type { ViewerImage } from '@/media/picture-viewer';
import type { ChatAttachment } from '@/message/message';

type ShownPicture = ChatAttachment & { url: string };

/** Whether an attachment can be shown as a picture. */
export const isShownPicture = (attachment: ChatAttachment): attachment is ShownPicture =>
  attachment.type.startsWith('image/') && Boolean(attachment.url);

/** A picture that is still on its way has no address yet, but its place. */
export const isArriving = ({ arriving, url }: ChatAttachment) => arriving === true && !url;

/** A picture as the viewer shows it. */
export function viewerImageOf({ url = '', name, size, width, height }: ChatAttachment, words = nameAndSize): ViewerImage {
  const isMeasured = width !== undefined && height !== undefined;
  return { url, caption: words({ name, size }), ...(isMeasured && { width, height }) };
}

type Named = Pick<ChatAttachment, 'name' | 'size'>;

const nameAndSize = ({ name, size }: Named) => `${name} · ${formatSize(size)}`;
/** Leaves out a size that nobody knows. */
export const nameAndKnownSize = ({ name, size }: Named) => (size > 0 ? nameAndSize({ name, size }) : name);

const HEIGHT = 96;
const NARROWEST = 64;
const WIDEST = 224;

/** The frame of a picture with this ratio of width to height. */
export const thumbnailSize = (ratio = 1) => ({
  width: clamp(Math.round(ratio * HEIGHT), NARROWEST, WIDEST),
  height: HEIGHT,
});
