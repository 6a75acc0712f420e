import type { DraftAttachment } from '@/attachments/draft-attachment';
import { isVideoType } from '@/attachments/file-types';
import type { ChatAttachment } from '@/message/message';

/** The attachments as the sent message shows them until the backend has it. */
export const shownTiles = (attachments: readonly DraftAttachment[]): ChatAttachment[] =>
  attachments.flatMap(({ sent, uri, preview }) => {
    if (!sent) return [];
    const { id, name, size, type, width, height } = sent;
    const url = isVideoType(type) ? uri : (preview ?? uri);
    return { id, name, size, type, ...(url && { url }), ...(width && height && { width, height }) };
  });

/** Whether the sent message goes on showing the file itself. */
export const isStillShown = ({ picture, preview }: DraftAttachment) => picture && !preview;
