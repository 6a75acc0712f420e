import { useConvex } from 'convex/react';
import { useEffect, useState } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';
import { useStore } from '@/foundation/store';

import { createAttachmentList, type AttachmentOptions } from './attachment-list';

export type Attachments = ReturnType<typeof useAttachments>;

/** The attachments of one screen. The latest options hold, also for work that is under way. */
export function useAttachments(options: AttachmentOptions = {}) {
  const client = useConvex();
  const latest = useSteadyCallback(() => options);
  const [list] = useState(() => createAttachmentList(client, latest));
  useEffect(() => list.open(), [list]);

  const { add, addKept, hold, fill, retry, remove, release, restore, discard } = list;
  return { attachments: useStore(list.drafts), add, addKept, hold, fill, retry, remove, release, restore, discard };
}
