import { expect, it } from 'vitest';

import type { PhaseOf } from '@/message/phases';

import { planLabel, planView, type PlanView } from './plan-view';
import type { Step } from './step';

const plan: PhaseOf<'plan'> = {
  kind: 'plan',
  current: 1,
  steps: [{ title: 'Look', startedAt: 0, from: 0 }, { title: 'Build', startedAt: 5000, from: 3 }, { title: 'Check' }],
};
const phases: Step[] = [
  plan,
  { kind: 'thought', durationMs: 3000 },
  { kind: 'thought', durationMs: 4000 },
  { kind: 'search', sources: 1 },
  { kind: 'fetch', sources: 0, pending: true },
];

it.each([
  [true, 'streaming', ['done', 'active', 'waiting']],
  [false, 'error', ['done', 'stopped', 'waiting']],
  [false, 'complete', ['done', 'done', 'done']],
])('live: %s, %s', (live, status, states) => {
  expect(planView(plan, { phases, live, status }).steps.map(({ state }) => state)).toEqual(states);
});

it('gives each step the work that lies before the next one', () => {
  const { steps } = planView(plan, { phases, live: true });
  expect(steps.map(({ did, doing }) => [did, doing])).toEqual([
    ['Thought for 7 seconds', undefined],
    ['Searched the web', 'Reading sources'],
    [undefined, undefined],
  ]);
});

it('ends open steps with the plan', () => {
  const view = planView({ ...plan, endedAt: 75_000 }, { phases, live: false, status: 'complete' });
  expect(view.steps.map(({ durationMs }) => durationMs)).toEqual([75_000, 70_000, undefined]);
  expect(planLabel(view)).toBe('Finished 3 steps in 1m 15s');
});

it.each<[string, Partial<PlanView>]>([
  ['Step 3 of 5', { outcome: 'working', current: 2 }],
  ['Stopped at step 3 of 5', { outcome: 'stopped', current: 2 }],
  ['Stopped after 5 steps', { outcome: 'stopped', current: 5 }],
  ['Finished 5 steps', { outcome: 'working', current: 5 }],
  ['Finished 1 step', { outcome: 'finished', current: 0, total: 1 }],
])('%s', (label, view) => {
  expect(planLabel({ steps: [], outcome: 'working', done: 0, total: 5, current: 0, ...view })).toBe(label);
});
