/*
 * Describes changes to files. Each label gets its files from changedFiles, and the summary leaves
 * failed steps out as long as at least one worked.
 */
import IconFilePencil from '@tabler/icons-react-native/IconFilePencil';

import { counted } from '@/foundation/counted';
import { flag } from '@/foundation/readers';

import { toChangedFiles } from '../readers/step-items';
import { changedFiles, filesInWords } from './changed-files';
import { hasWorked, stepKind, type Raw } from './step-kind';

export const fileChange = stepKind({
  read: (raw: Raw) => ({ changed: toChangedFiles(raw.changed), ok: flag(raw.ok) }),
  glyph: { sf: 'square.and.pencil', fallback: IconFilePencil },
  doing: 'Changing files',
  done: (step) => `${step.ok === false ? "Couldn't change" : 'Changed'} ${filesInWords(changedFiles(step))}`,
  // Tells something only while the change is under way; afterwards it gives undefined.
  told: (step) => (step.pending ? `Changing ${filesInWords(changedFiles(step))}` : undefined),
  all(steps) {
    const worked = steps.filter(hasWorked);
    // With no success to count, the files of all the failed steps are named instead.
    if (worked.length === 0) return `Couldn't change ${filesInWords(changedFiles(...steps))}`;
    const count = changedFiles(...worked).length;
    // Steps can have worked without listing any file, and then the plain "files" avoids a count of
    // 0.
    return `Changed ${count > 0 ? counted(count, 'file') : 'files'}`;
  },
  stacks: true,
  runs: true,
});
