import { tap } from '@/foundation/haptics';
import { Icon } from '@/foundation/icon';

import { describeFile } from './file-icon';
import { basename } from './file-mentions';
import { InlinePill } from './inline-pill';
import type { ProseFile, ProseFiles } from './prose-files';
import { roleShape, type TextRole } from './text-shapes';

interface Props {
  file: ProseFile;
  files: ProseFiles;
  /** Of the text that the chip stands in. */
  role: TextRole;
}

/** A file on the user's computer, named in a line of text. */
export function FileChip({ file, files, role }: Props) {
  const { icon } = describeFile({ name: basename(file.path), type: '' });
  const open = () => {
    tap();
    files.open(file);
  };
  return (
    <InlinePill
      fontSize={roleShape(role).fontSize}
      face={(size) => <Icon {...icon} size={size} ink="foregroundSoft" />}
      label={file.label}
      onPress={open}
      onLongPress={files.hold && (() => files.hold?.(file))}
      accessibilityRole="link"
      accessibilityLabel={file.path}
    />
  );
}
