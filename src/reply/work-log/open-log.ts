import { openScreen } from '@/app-state/screens';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';

import type { Fold } from '../worked-fold';

/** The work of a reply, on its way to the screen that lists it. */
export interface OpenLog {
  fold: Fold;
  messageId: string;
  /** Null in a chat that has no thread yet. */
  threadId: string | null;
}

/** A route takes only text, so the log is handed over here. */
export const openLog = createStore<OpenLog | null>(null);

export function openWorkLog(log: OpenLog) {
  openLog.set(log);
  openScreen('work');
}

/** Lets go of a log, unless another has taken its place. */
export const releaseWorkLog = (log: OpenLog) => openLog.set((now) => (now === log ? null : now));

forgetOnSignOut('open work log', () => openLog.set(null));
