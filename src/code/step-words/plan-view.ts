import { counted } from '@/foundation/counted';
import type { PhaseOf } from '@/message/phases';

import { phaseLabel } from './phase-label';
import { shortDuration } from './short-duration';
import { isThought, stackLabel, thoughtsLabel } from './stack-label';
import type { Step } from './step';

/** How far a reply has come with its plan. */
export interface PlanView {
  steps: PlanStepView[];
  outcome: 'working' | 'stopped' | 'finished';
  /** How many steps are done. */
  done: number;
  total: number;
  /** The step that it is at; `total` when all are behind it. */
  current: number;
  durationMs?: number;
}

export interface PlanStepView {
  title: string;
  state: 'done' | 'active' | 'stopped' | 'waiting';
  /** In words, what was done for it so far. */
  did?: string;
  /** In words, what is being done for it right now. */
  doing?: string;
  startedAt?: number;
  durationMs?: number;
}

interface Reply {
  phases: readonly Step[];
  live: boolean;
  status?: string;
}

type Plan = PhaseOf<'plan'>;

export function planView(plan: Plan, { phases, live, status }: Reply): PlanView {
  const total = plan.steps.length;
  const current = Math.min(plan.current, total);
  const outcome = live ? 'working' : status === 'stopped' || status === 'error' ? 'stopped' : 'finished';

  const stateOf = (index: number): PlanStepView['state'] => {
    if (outcome === 'finished' || index < current) return 'done';
    if (index > current) return 'waiting';
    return live ? 'active' : 'stopped';
  };

  const steps = plan.steps.map(({ title, startedAt, endedAt }, index): PlanStepView => {
    const state = stateOf(index);
    const work = workOf(plan, index, phases);
    const active = state === 'active' ? work.findLast(({ pending }) => pending) : undefined;
    return {
      title,
      state,
      did: didLabel(work.filter(({ pending }) => !pending)),
      doing: active && phaseLabel(active),
      startedAt,
      durationMs: timeBetween(startedAt, endedAt ?? (state === 'active' ? undefined : plan.endedAt)),
    };
  });

  return {
    steps,
    outcome,
    done: steps.filter(({ state }) => state === 'done').length,
    total,
    current,
    durationMs: timeBetween(plan.steps.find(({ startedAt }) => startedAt !== undefined)?.startedAt, plan.endedAt),
  };
}

const timeBetween = (start: number | undefined, end: number | undefined) =>
  start === undefined || end === undefined ? undefined : Math.max(0, end - start);

/** What the reply did for one step of its plan: everything up to where a later step begins. */
function workOf({ steps }: Plan, index: number, phases: readonly Step[]): Step[] {
  const from = steps[index]?.from;
  if (from === undefined) return [];
  const next = steps.slice(index + 1).find((step) => step.from !== undefined);
  return phases.slice(from, next?.from).filter(({ kind }) => kind !== 'plan');
}

function didLabel(work: readonly Step[]): string | undefined {
  if (work.length === 0) return undefined;
  const others = work.filter((step) => !isThought(step));
  return others.length > 0 ? stackLabel(others) : thoughtsLabel(work.filter(isThought));
}

export function planLabel({ outcome, current, total, durationMs }: PlanView): string {
  const isThrough = current >= total;
  const place = `${current + 1} of ${total}`;
  if (outcome === 'stopped') return isThrough ? `Stopped after ${counted(total, 'step')}` : `Stopped at step ${place}`;
  if (outcome === 'working' && !isThrough) return `Step ${place}`;
  return `Finished ${counted(total, 'step')}${durationMs === undefined ? '' : ` in ${shortDuration(durationMs)}`}`;
}
