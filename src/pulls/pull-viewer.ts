import { closesWithLock } from '@/app-state/closing-with-lock';
import { createDoor } from '@/app-state/door';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';
import type { PullCard } from '@/message/pull-card';

/**
 * The pull request in view. Its sheet can't lie in the reply whose card was pressed: when a session ends, the card moves
 * to another reply, and a half-written comment would be gone.
 */
export const pullViewer = createStore<PullCard | null>(null);

const door = createDoor<PullCard>(pullViewer.set);

/** Makes the calling component the one that draws `pullViewer`. */
export const useDrawsPulls = () => door.useHost();

export const showPull = (pull: PullCard): boolean => door.open(pull);

export const closePull = () => pullViewer.set(null);

forgetOnSignOut('pull request in view', closePull);
closesWithLock(closePull);
