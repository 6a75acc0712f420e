import { planView, type PlanView } from '@/code/step-words/plan-view';
import { keepEqual } from '@/foundation/keep-equal';
import { isLiveRow, toChatMessage, type ChatMessage } from '@/message/message';
import type { ServerRow } from '@/message/server-row';

/** The plan of a reply, as the island shows it. */
export interface IslandPlan {
  /** Of the reply. */
  id: string;
  /** The reply is being written. */
  live: boolean;
  view: PlanView;
}

function islandPlanOfMessage(message: ChatMessage | null): IslandPlan | null {
  if (message?.role !== 'assistant') return null;
  const { id, phases, status } = message;
  const plan = phases.findLast((phase) => phase.kind === 'plan');
  if (!plan || plan.steps.length === 0) return null;
  const live = isLiveRow(message);
  return { id, live, view: planView(plan, { phases, live, status }) };
}

/** Reads the plan of a thread's newest message. It stays the same object as long as nothing in it changes. */
export function createPlanReader() {
  let row: ServerRow | undefined;
  let plan: IslandPlan | null = null;
  return (newest: ServerRow | undefined): IslandPlan | null => {
    if (newest === row) return plan;
    row = newest;
    plan = keepEqual(plan, newest ? islandPlanOfMessage(toChatMessage(newest)) : null);
    return plan;
  };
}
