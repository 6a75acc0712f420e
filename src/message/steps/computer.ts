/*
 * Describes a move to a computer, or the request for one. The `auto` mark decides both the words
 * and the place: with it the step stands among the others, without it the request is a card of its
 * own.
 */
import IconCloudFilled from '@tabler/icons-react-native/IconCloudFilled';

import { text } from '@/foundation/readers';
import { agreedWords } from '@/foundation/written-order';

import { decision } from '../readers/step-items';
import { marked } from '../readers/tolerant';
import { stepKind, type Raw } from './step-kind';

/** A wish to use one of the person's computers. */
export const computer = stepKind({
  read: (raw: Raw) => ({
    reason: agreedWords(text(raw.reason)),
    deviceId: text(raw.deviceId),
    device: agreedWords(text(raw.device)),
    decision: decision(raw.decision),
    auto: marked(raw.auto),
  }),
  glyph: { sf: 'cloud.fill', fallback: IconCloudFilled },
  doing: 'Asking to use a computer',
  done({ auto, decision: answer, device = 'your computer' }) {
    // Checked first, so an automatic move is told as one whatever decision was recorded.
    if (auto) return `Moved to ${device}`;
    if (answer === 'denied') return 'Not allowed';
    // No answer yet reads as "Asked to use", the same as any answer that is neither allowed nor
    // denied.
    return `${answer === 'allowed' ? 'Allowed on' : 'Asked to use'} ${device}`;
  },
  all: () => 'Moved to a computer',
  isStep: ({ auto }) => auto === true,
});
