import type { ComponentProps } from 'react';

import { ProgressRing } from '@/controls/progress-ring';
import { useStore } from '@/foundation/store';

import type { DraftAttachment } from './draft-attachment';

type Look = Omit<ComponentProps<typeof ProgressRing>, 'progress'>;

/** Follows an upload by itself, so that nothing around it is drawn anew. */
export function DraftProgress({ attachment, ...look }: Look & { attachment: DraftAttachment }) {
  const progress = useStore(attachment.progress);
  return <ProgressRing {...look} progress={attachment.status === 'reading' ? null : progress} />;
}
