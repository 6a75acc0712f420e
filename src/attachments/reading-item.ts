import type { DraftAttachment } from './draft-attachment';

/** The bytes come from the person's library, so that there is nothing to upload. */
export const isReadingItem = ({ library, kept }: Pick<DraftAttachment, 'library' | 'kept'>) =>
  library !== undefined || (kept !== undefined && !kept.fresh);
