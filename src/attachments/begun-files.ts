import { begunWords, writeWords, type Words } from '@/app-state/begun-words';

import type { DraftAttachment } from './draft-attachment';
import type { HeldDrafts } from './drafts';
import { draftOfSent } from './face-of';

type Files = readonly DraftAttachment[];

const NO_FILES: Files = [];
/** Those that a former run has left are drafts again once somebody looks at them. */
const drafts = new WeakMap<object, Files>();

export function draftsIn(words: Words | undefined): Files {
  const files = words?.files;
  if (!files?.length) return NO_FILES;
  const known = drafts.get(files) ?? files.map((file) => ('status' in file ? (file as DraftAttachment) : draftOfSent(file.sent!, file.face)));
  drafts.set(files, known);
  return known;
}

/** Has a list keep its files with begun words. Work on those of other places goes on. */
export const heldWith = (words: () => Words | undefined, write: (files: Files) => void): HeldDrafts => ({
  subscribe: begunWords.subscribe,
  get: () => draftsIn(words()),
  set: (next) => write(typeof next === 'function' ? next(draftsIn(words())) : next),
  everywhere: {
    get: () => [...begunWords.get().values()].flatMap(draftsIn),
    set(next) {
      for (const each of begunWords.get().values()) {
        const before = draftsIn(each);
        const files = typeof next === 'function' ? next(before) : next;
        if (files.some((file, place) => file !== before[place])) writeWords(each, { files });
      }
    },
  },
});
