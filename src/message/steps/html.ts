/*
 * Describes a page or visual that the assistant builds or edits, following the same path as a
 * document: `read` adds the outcome, a failure swaps in the fixed text, and otherwise the shared
 * helpers word the label.
 */
import IconAppWindowFilled from '@tabler/icons-react-native/IconAppWindowFilled';

import { number, text } from '@/foundation/readers';

import { UNAVAILABLE } from '../artifacts';
import { op } from '../readers/step-items';
import { oneOf } from '../readers/tolerant';
import { madeLabel, updatedLabel } from './made';
import { outcome } from './outcome';
import { hasFailed, stepKind, type Raw } from './step-kind';

const pageMode = oneOf('inline', 'full');

/** A page or a visual. */
export const html = stepKind({
  read: (raw: Raw) => ({
    mode: pageMode(raw.mode),
    op: op(raw.op),
    htmlId: text(raw.htmlId),
    title: text(raw.title),
    editCount: number(raw.editCount),
    ...outcome(raw),
  }),
  glyph: { sf: 'macwindow', fallback: IconAppWindowFilled },
  doing: 'Building something',
  // An `error` is enough for the failure text, even when `ok` is missing.
  done: (step) => (hasFailed(step) ? UNAVAILABLE.htmlFailed : madeLabel(step, 'Built', 'something')),
  // The second argument is used only when none of the steps worked; otherwise one or two distinct
  // titles are named and more are counted.
  all: (steps) => updatedLabel(steps, UNAVAILABLE.htmlFailed),
  // Only a version that a later edit has replaced stands among the steps.
  isStep: (_, isPastEdit) => isPastEdit,
  isAnswer: true,
  stacks: true,
  enters: { makesRoom: true, showsItself: true },
});
