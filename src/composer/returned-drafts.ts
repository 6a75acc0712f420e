import { useEffect } from 'react';

import type { DraftAttachment } from '@/attachments/draft-attachment';
import type { CodeSendTarget } from '@/code/sessions/code-target';
import type { SentAttachment } from '@/foundation/backend/message-parts';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore } from '@/foundation/store';
import { askBeforeClosing } from '@/platform/hold-page';
import { useSteadyCallback } from '@/platform/steady-callback';

/** What was sent and could not be delivered. It waits here until its chat is open again. */
export interface ReturnedDraft {
  text: string;
  files: readonly DraftAttachment[];
  codeTarget?: CodeSendTarget | null;
  /** Called when it stands in the composer. */
  onTaken?: () => void;
  /** The entry of a chat's first message. It joins no other words, and waits in the thread list until there is room. */
  first?: string;
}

const returned = createStore<readonly { place: string; draft: ReturnedDraft }[]>([]);
/** The first message that the person has opened from the thread list. */
const opened = createStore<string | null>(null);
forgetOnSignOut('returned drafts', () => {
  returned.set([]);
  opened.set(null);
});

// The others have an entry in the outbox, which asks for them.
askBeforeClosing(() => returned.get().some(({ draft }) => !draft.onTaken));

interface Place {
  threadId: string | null;
  projectId?: string | null;
  temporary?: boolean;
}

/** Where a draft belongs. All new chats of a project are one place, and so are all others. */
export const draftPlace = ({ threadId, projectId, temporary }: Place) =>
  threadId ?? (temporary ? 'temporary' : projectId ? `project ${projectId}` : 'new');

export const giveBack = (place: string, draft: ReturnedDraft) => returned.set((all) => [...all, { place, draft }]);

/** Has the composer take up this first message, whatever stands there. */
export const openReturned = (entry: string) => opened.set(entry);

interface Field {
  /** Null while nothing may come back. */
  place: string | null;
  take: (draft: ReturnedDraft) => void;
  isFree: () => boolean;
  /** Gives what stands there a place of its own. */
  setAside: () => void;
}

/** Hands over what comes back to the place that the composer writes for. */
export function useReturnedDrafts({ place, ...field }: Field): void {
  const here = useStore(returned).filter((each) => each.place === place);
  const isDue = here.length > 0;
  /** First words may wait for long, and others come back meanwhile. */
  const isJoining = here.some(({ draft }) => draft.first === undefined);
  const wanted = useStore(opened);
  const takeDue = useSteadyCallback(() => {
    const due = returned.get().filter((each) => each.place === place);
    const chosen = due.filter(({ draft }) => draft.first !== undefined && draft.first === wanted);
    if (chosen.length > 0 && !field.isFree()) field.setAside();
    const joining = due.filter(({ draft }) => draft.first === undefined);
    const room = chosen.length === 0 && joining.length === 0 && field.isFree() ? due.slice(0, 1) : [];
    const taken = [...chosen, ...joining, ...room];
    if (chosen.length > 0) opened.set(null);
    returned.set((all) => all.filter((each) => !taken.includes(each)));
    for (const { draft } of taken) {
      field.take(draft);
      draft.onTaken?.();
    }
  });
  useEffect(() => {
    if (isDue) takeDue();
  }, [isDue, isJoining, place, wanted, takeDue]);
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
