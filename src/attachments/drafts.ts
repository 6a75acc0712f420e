import { createStore } from '@/foundation/store';

import type { DraftAttachment } from './draft-attachment';

export type Drafts = ReturnType<typeof createDrafts>;

/** The drafts of one list, in the order of their tiles. */
export function createDrafts() {
  const { get, set, subscribe } = createStore<readonly DraftAttachment[]>([]);
  const find = (id: string) => get().find((draft) => draft.id === id);

  return {
    get,
    set,
    subscribe,
    find,
    /** Does nothing once the draft is gone. */
    change(id: string, fields: Partial<DraftAttachment>): void {
      const draft = find(id);
      if (!draft) return;
      const next = { ...draft, ...fields };
      // A picture is sent under the name that the person sees, and may have named in the text.
      if (next.picture && next.sent && next.sent.name !== next.name) next.sent = { ...next.sent, name: next.name };
      set((all) => all.map((each) => (each === draft ? next : each)));
    },
  };
}
