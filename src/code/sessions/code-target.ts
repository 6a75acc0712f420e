import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore } from '@/foundation/store';

/** The code session that the next message of a thread goes to, in place of the chat. */
export interface CodeSendTarget {
  threadKey: string;
  taskId: string;
  label: string;
}

const chosen = createStore<CodeSendTarget | null>(null);

/** Choosing the session that is already chosen takes the choice back. */
const toggledTarget = (current: CodeSendTarget | null, next: CodeSendTarget) =>
  current?.threadKey === next.threadKey && current.taskId === next.taskId ? null : next;

export const pickCodeTarget = (threadKey: string, taskId: string, label: string) =>
  chosen.set((current) => toggledTarget(current, { threadKey, taskId, label }));

export const clearCodeTarget = () => chosen.set(null);

/** Puts back a target whose message did not go, unless another has been chosen since. */
export const restoreCodeTarget = (target: CodeSendTarget) => chosen.set((current) => current ?? target);

export function useCodeTarget(threadKey: string | null): CodeSendTarget | null {
  const target = useStore(chosen);
  return target?.threadKey === threadKey ? target : null;
}

forgetOnSignOut('code session to write to', clearCodeTarget);
