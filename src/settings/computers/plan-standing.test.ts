import { expect, it } from 'vitest';

import type { ComputerPlan } from '@/code/computers/computer';

import { planStanding } from './plan-standing';

const DESK = { id: 'desk', name: 'Desk' };
const PLAN: ComputerPlan = { provider: 'moss', state: 'ready', plan: 'Pro', models: 1, agentOnly: true };
const OUT: ComputerPlan = { ...PLAN, state: 'signed-out' };
const of = (state: string, id?: string) => ({ name: 'Moss', state, device: id ? { id, name: id } : undefined });

it.each([
  ['in use here', OUT, of('ready', 'desk'), true, 'Pro plan · 1 model · Agent mode only', 'stop'],
  ['signed out', OUT, undefined, true, 'Not signed in on Desk', undefined],
  ['connected itself', PLAN, of('expired'), true, 'Connected in Settings → Models', undefined],
  ['without a paid plan', PLAN, of('none'), true, 'Requires a paid plan', 'upgrade'],
  ['in use elsewhere', PLAN, of('ready', 'laptop'), false, 'Pro plan · 1 model · Agent mode only', 'use'],
])('says what can be done with a plan: %s', (_, plan, subscription, isFree, description, action) => {
  expect(planStanding(DESK, plan, subscription, isFree)).toEqual({ name: 'Moss', description, action });
});
