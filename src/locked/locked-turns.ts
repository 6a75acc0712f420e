import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStorePart } from '@/foundation/store';

/** A reply of a locked thread while this phone writes it. */
export interface LockedTurn {
  text: string;
  reasoning: string;
  /** The first words of the answer have arrived. */
  started: boolean;
}

/** By the reply's message id. Every change replaces the turn's record. */
export const lockedTurns = createStore<ReadonlyMap<string, LockedTurn>>(new Map());

export const useLockedTurn = (replyId: string | null) =>
  useStorePart(lockedTurns, (turns) => (replyId === null ? undefined : turns.get(replyId)));

forgetOnSignOut('replies of locked threads', () => lockedTurns.set(new Map()));
