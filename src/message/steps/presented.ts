/*
 * Describes files handed over with the reply, shown as a card of its own.
 */
import IconFolderFilled from '@tabler/icons-react-native/IconFolderFilled';

import { toSandboxFiles } from '../readers/step-items';
import { stepKind, type Raw } from './step-kind';

/** Files that the reply hands over. */
export const presented = stepKind({
  read(raw: Raw) {
    const files = toSandboxFiles(raw.files);
    // Without a file list there is nothing to show, so null drops the step and `done` can rely on
    // `files`.
    return files ? { files } : null;
  },
  glyph: { sf: 'folder.fill', fallback: IconFolderFilled },
  doing: 'Sharing files',
  // One file is told by its name, three as "Shared 3 files".
  done: ({ files }) => `Shared ${files.length === 1 && files[0] ? files[0].name : `${files.length} files`}`,
  all: () => 'Shared files',
  isStep: false,
  isAnswer: true,
  enters: { showsItself: true },
});
