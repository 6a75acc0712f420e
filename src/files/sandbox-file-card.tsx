import { OpenCard } from '@/controls/open-card';
import { describeFile } from '@/foundation/file-kinds/describe-file';
import { FILE_ICONS } from '@/foundation/file-kinds/file-icons';
import { formatSize } from '@/foundation/file-kinds/format-size';
import { useCachePolicy } from '@/media/picture-cache';
import { usePicturePresenter } from '@/media/picture-viewer';
import type { PhaseOf } from '@/message/phases';

import { openFile } from './open-file';

export type SandboxFile = PhaseOf<'presented'>['files'][number];

/** A drawing up to this size is shown on its own card. */
const MAX_DRAWING_BYTES = 262_144;

/** A file that the assistant's code has made. */
export function SandboxFileCard({ file }: { file: SandboxFile }) {
  const { name, size, type, url, assets } = file;
  const { kind, glyph, label } = describeFile(file);
  const present = usePicturePresenter();
  // What opens it stands outside the message, and has to know when nothing of it may go into files.
  useCachePolicy(url);
  const sizeInWords = formatSize(size);
  const open = () => {
    if (kind === 'svg' && present) present([{ url, caption: `${name} · ${sizeInWords}` }]);
    else openFile({ name, size, type, url, assets });
  };
  return (
    <OpenCard
      icon={FILE_ICONS[glyph]}
      title={name}
      detail={`${kind === 'html' ? 'Interactive HTML page' : label} · ${sizeInWords}`}
      picture={kind === 'svg' && size <= MAX_DRAWING_BYTES ? url : undefined}
      onPress={open}
    />
  );
}
