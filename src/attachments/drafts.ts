import type { Store } from '@/foundation/store';

import type { DraftAttachment } from './draft-attachment';

export type Drafts = ReturnType<typeof createDrafts>;

type Files = Store<readonly DraftAttachment[]>;

/** Where a list has its drafts. `everywhere` also has those that don't show now, on which work goes on. */
export interface HeldDrafts extends Files {
  everywhere: Pick<Files, 'get' | 'set'>;
}

/** The drafts of one list, in the order of their tiles. */
export function createDrafts(held: () => HeldDrafts) {
  const find = (id: string) => held().everywhere.get().find((draft) => draft.id === id);

  return {
    get: () => held().get(),
    set: (next: Parameters<Files['set']>[0]) => held().set(next),
    find,
    /** Does nothing once the draft is gone. */
    change(id: string, fields: Partial<DraftAttachment>): void {
      const draft = find(id);
      if (!draft) return;
      const next = { ...draft, ...fields };
      // A picture is sent under the name that the person sees, and may have named in the text.
      if (next.picture && next.sent && next.sent.name !== next.name) next.sent = { ...next.sent, name: next.name };
      held().everywhere.set((all) => all.map((each) => (each === draft ? next : each)));
    },
  };
}
