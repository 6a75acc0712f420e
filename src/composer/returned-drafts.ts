import { useEffect } from 'react';

import type { DraftAttachment } from '@/attachments/draft-attachment';
import type { CodeSendTarget } from '@/code/sessions/code-target';
import type { SentAttachment } from '@/foundation/backend/message-parts';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore } from '@/foundation/store';
import { useSteadyCallback } from '@/platform/steady-callback';

/** What was sent and could not be delivered. It waits here until its chat is open again. */
interface ReturnedDraft {
  text: string;
  files: readonly DraftAttachment[];
  codeTarget?: CodeSendTarget | null;
  /** Called when it stands in the composer. */
  onTaken?: () => void;
}

const returned = createStore<readonly { place: string; draft: ReturnedDraft }[]>([]);
forgetOnSignOut('returned drafts', () => returned.set([]));

interface Place {
  threadId: string | null;
  projectId?: string | null;
  temporary?: boolean;
}

/** Where a draft belongs. All new chats of a project are one place, and so are all others. */
export const draftPlace = ({ threadId, projectId, temporary }: Place) =>
  threadId ?? (temporary ? 'temporary' : projectId ? `project ${projectId}` : 'new');

export const giveBack = (place: string, draft: ReturnedDraft) => returned.set((all) => [...all, { place, draft }]);

/** Hands over what comes back to the place that the composer writes for. */
export function useReturnedDrafts(place: string, take: (draft: ReturnedDraft) => void): void {
  const isDue = useStore(returned).some((each) => each.place === place);
  const takeAll = useSteadyCallback(() => {
    const due = returned.get().filter((each) => each.place === place);
    returned.set((all) => all.filter((each) => each.place !== place));
    for (const { draft } of due) {
      take(draft);
      draft.onTaken?.();
    }
  });
  useEffect(() => {
    if (isDue) takeAll();
  }, [isDue, place, takeAll]);
}

const WHOLE = createStore(1);

/** A file that had been uploaded before its message was lost. */
export const draftOfSent = (sent: SentAttachment): DraftAttachment => ({
  id: sent.id,
  name: sent.name,
  size: sent.size,
  type: sent.type,
  uri: sent.url ?? '',
  picture: sent.type.startsWith('image/'),
  status: 'ready',
  progress: WHOLE,
  sent,
});
