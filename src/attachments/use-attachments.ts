import { useConvex } from 'convex/react';
import { useEffect, useState } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';
import { useStore } from '@/foundation/store';

import { createAttachmentList, type AttachmentOptions } from './attachment-list';
import type { HeldDrafts } from './drafts';

export type Attachments = ReturnType<typeof useAttachments>;

/** The attachments of one screen. The latest options hold, also for work that is under way. */
export function useAttachments(options: AttachmentOptions, held: HeldDrafts) {
  const client = useConvex();
  const latest = useSteadyCallback(() => options);
  const heldNow = useSteadyCallback(() => held);
  const [list] = useState(() => createAttachmentList(client, latest, heldNow));
  useEffect(() => list.open(), [list]);

  const { add, addKept, hold, fill, retry, remove, release, discard } = list;
  return { attachments: useStore(held), add, addKept, hold, fill, retry, remove, release, discard };
}
