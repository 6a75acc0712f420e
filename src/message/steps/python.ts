/*
 * Describes code written and then run by the assistant. The run id and the duration serve as signs
 * of how far it got, and so choose the words.
 */
import IconCode from '@tabler/icons-react-native/IconCode';

import { counted } from '@/foundation/counted';
import { number, text } from '@/foundation/readers';

import { toSandboxFiles } from '../readers/step-items';
import { outcome } from './outcome';
import { hasFailed, stepKind, type Raw } from './step-kind';

/** Code that the assistant has run. */
export const python = stepKind({
  read: (raw: Raw) => ({
    runId: text(raw.runId),
    summary: text(raw.summary),
    durationMs: number(raw.durationMs),
    files: toSandboxFiles(raw.files),
    ...outcome(raw),
  }),
  glyph: { sf: 'chevron.left.forwardslash.chevron.right', fallback: IconCode },
  // Until a run id is there, the code counts as still being written.
  doing: ({ runId }) => (runId ? 'Running code' : 'Writing code'),
  done(step) {
    if (!hasFailed(step)) return 'Ran code';
    // A failure without a duration is told as code that did not run; any duration, even 0, means
    // that it ran and hit an error.
    return step.durationMs === undefined ? "Couldn't run the code" : 'Code hit an error';
  },
  all: (steps) => `Ran code ${counted(steps.length, 'time')}`,
  stacks: true,
  runs: true,
  // Files that came out of the run make it heavier to draw.
  isLight: ({ files }) => !files?.length,
  enters: { showsItself: true },
});
