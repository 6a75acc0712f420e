import { formatSize } from '@/attachments/file-types';
import type { PhaseOf } from '@/chat/phases';
import { OpenCard } from '@/controls/open-card';
import { showImages } from '@/media/picture-viewer';
import { describeFile } from '@/prose/file-icon';
import { fileKind } from '@/prose/file-kind';

import { openFile } from './open-file';

export type SandboxFile = PhaseOf<'presented'>['files'][number];

/** A drawing up to this size is shown on its own card. */
const MAX_DRAWING_BYTES = 262_144;

/** A file that the assistant's code has made. */
export function SandboxFileCard({ file }: { file: SandboxFile }) {
  const { name, size, url } = file;
  const kind = fileKind(file);
  const { icon, label } = describeFile(file);
  const sizeInWords = formatSize(size);
  const open = () => {
    if (kind === 'svg') showImages([{ url, caption: `${name} · ${sizeInWords}` }]);
    else openFile(file);
  };
  return (
    <OpenCard
      icon={icon}
      title={name}
      detail={`${kind === 'html' ? 'Interactive HTML page' : label} · ${sizeInWords}`}
      picture={kind === 'svg' && size <= MAX_DRAWING_BYTES ? url : undefined}
      onPress={open}
    />
  );
}
