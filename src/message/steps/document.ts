/*
 * Describes a document that the assistant writes or edits. The labels come from the helpers shared
 * with other lasting things, and the outcome fields that `read` spreads in decide whether the
 * failure text replaces them.
 */
import IconFileDescriptionFilled from '@tabler/icons-react-native/IconFileDescriptionFilled';

import { number, text } from '@/foundation/readers';

import { UNAVAILABLE } from '../artifacts';
import { op } from '../readers/step-items';
import { madeLabel, updatedLabel } from './made';
import { outcome } from './outcome';
import { hasFailed, stepKind, type Raw } from './step-kind';

export const document = stepKind({
  read: (raw: Raw) => ({
    op: op(raw.op),
    documentId: text(raw.documentId),
    title: text(raw.title),
    editCount: number(raw.editCount),
    ...outcome(raw),
  }),
  glyph: { sf: 'doc.richtext.fill', fallback: IconFileDescriptionFilled },
  doing: 'Writing a document',
  // An edit titled "Notes" reads "Updated Notes", anything else "Wrote Notes"; a blank title
  // becomes "a document".
  done: (step) => (hasFailed(step) ? UNAVAILABLE.documentFailed : madeLabel(step, 'Wrote', 'a document')),
  all: (steps) => updatedLabel(steps, UNAVAILABLE.documentFailed),
  // A version that was edited again later shrinks to a step, and the latest one keeps its card.
  isStep: (_, isPastEdit) => isPastEdit,
  isAnswer: true,
  stacks: true,
  enters: { makesRoom: true, showsItself: true },
});
