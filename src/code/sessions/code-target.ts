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

export const setCodeTarget = (target: CodeSendTarget | null) => chosen.set(target);

const of = (target: CodeSendTarget | null, threadKey: string | null) => (target?.threadKey === threadKey ? target : null);

export const codeTargetOf = (threadKey: string | null) => of(chosen.get(), threadKey);
export const useCodeTarget = (threadKey: string | null) => of(useStore(chosen), threadKey);

forgetOnSignOut('code session to write to', clearCodeTarget);
