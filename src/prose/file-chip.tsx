/*
 * Draws a file named in prose as a pill within the line. The icon is chosen by the last part of
 * the path, and presses are handed to `files`, which decides what they do.
 */
import { tap } from '@/foundation/haptics';
import { describeFile } from '@/foundation/file-kinds/describe-file';
import { FILE_ICONS } from '@/foundation/file-kinds/file-icons';
import { Icon } from '@/foundation/icon';

import { basename } from './file-mentions';
import { InlinePill } from './inline-pill';
import type { ProseFile, ProseFiles } from './prose-files';
import type { TextRole } from './text-shapes';

interface Props {
  file: ProseFile;
  files: ProseFiles;
  /** Of the text that the chip stands in. */
  role: TextRole;
}

/** A file on the user's computer, named in a line of text. */
export function FileChip({ file, files, role }: Props) {
  const { glyph } = describeFile({ name: basename(file.path), type: '' });
  const open = () => {
    tap();
    files.open(file);
  };
  // Without `files.hold` the pill gets no long-press handler at all. The accessibility label is
  // the path, since the visible label may leave out its folders.
  return (
    <InlinePill
      role={role}
      isCopied
      face={(size) => <Icon {...FILE_ICONS[glyph]} size={size} ink="foregroundSoft" />}
      label={file.label}
      onPress={open}
      onLongPress={files.hold && (() => files.hold?.(file))}
      accessibilityRole="link"
      accessibilityLabel={file.path}
    />
  );
}
