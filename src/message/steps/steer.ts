/*
 * Describes a message that the person sent during the reply, shown outside the steps with the same
 * label whether pending or done.
 */
import IconMessageFilled from '@tabler/icons-react-native/IconMessageFilled';

import { text } from '@/foundation/readers';

import { stepKind, type Raw } from './step-kind';

/** What the person said while the reply was written. */
export const steer = stepKind({
  read(raw: Raw) {
    const content = text(raw.content);
    // A message without text is dropped, so `content` is present in every step that is kept.
    return content ? { content } : null;
  },
  glyph: { sf: 'bubble.left.fill', fallback: IconMessageFilled },
  doing: 'Your message',
  done: 'Your message',
  all: () => 'Your messages',
  isStep: false,
});
